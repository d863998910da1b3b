type Value = string | number | null | undefined

/** A value is missing until it was filled; an empty text is one. */
export const isMissing = (value: Value) => value === null || value === undefined
/** In production orders a text that was emptied is missing too. */
export const isMissingInOrder = (value: Value) => value === '' || isMissing(value)

/** Whether everything is there that has to be before the stage, or the production, may end. */
export const isReqPropInserted = (
  properties: readonly { required: boolean; values: readonly { value: string | number | null }[] }[],
  isNone: (value: Value) => boolean = isMissing,
) => properties.every(({ required, values }) => !required || !values.some(({ value }) => isNone(value)))
