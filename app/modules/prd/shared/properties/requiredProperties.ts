/** A value is missing until it was filled; an empty text is one. */
export const isMissing = (value: string | number | null | undefined) => value === null || value === undefined

/** Whether everything is there that has to be before the stage, or the production, may end. */
export const isReqPropInserted = (properties: readonly { required: boolean, values: readonly { value: string | number | null }[] }[]) =>
  properties.every(({ required, values }) => !required || !values.some(({ value }) => isMissing(value)))
