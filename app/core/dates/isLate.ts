/** Whether something ended, or will end, later than planned. To end exactly when it was planned counts as late. */
export const isLate = (time: number, planned: number) => time >= planned
