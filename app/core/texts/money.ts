import { getCurrent } from './translationsService'

const formats: Partial<Record<string, Intl.NumberFormat>> = {}

/** Formats an amount in euro, the platform's only currency. */
export function writeMoney(amount: number): string {
  if (!Number.isFinite(amount)) return '-'
  const { id } = getCurrent()
  return (formats[id] ??= new Intl.NumberFormat(id, { style: 'currency', currency: 'EUR', useGrouping: 'always' })).format(amount)
}
