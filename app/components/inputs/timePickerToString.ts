/** Converts a typed time to `HH:mm:ss`; null for an empty text, undefined for an invalid one. */
export function timePickerToString(typed: string): string | null | undefined {
  const text = typed.trim()
  if (!text) return null
  const [, hours, minutes = '0', seconds = '0'] = /^([0-9]{1,2})(?:\s*[:.,h]?\s*([0-9]{2})(?:\s*[:.,]?\s*([0-9]{2}))?)?$/.exec(text) ?? []
  if (hours === undefined || Number(hours) > 23 || Number(minutes) > 59 || Number(seconds) > 59) return undefined
  return [hours, minutes, seconds].map(part => part.padStart(2, '0')).join(':')
}
