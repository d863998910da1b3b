import { writeNumber } from '@/components/charts/chart'

/** Writes a number, or "-" if it is missing. */
export const writeCount = (count?: number | null, unit = '') => (typeof count === 'number' ? writeNumber(count) + unit : '-')
