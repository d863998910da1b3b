type Value = string | number | null | undefined

/** An empty text counts as a value. */
export const isMissing = (value: Value) => value === null || value === undefined
/** In production orders an empty text counts as missing. */
export const isMissingInOrder = (value: Value) => value === '' || isMissing(value)

/** Whether all required values are filled in, so that the stage or production may end. */
export const isReqPropInserted = (
  properties: readonly { required: boolean; values: readonly { value: string | number | null }[] }[],
  isNone: (value: Value) => boolean = isMissing,
) => properties.every(({ required, values }) => !required || !values.some(({ value }) => isNone(value)))
