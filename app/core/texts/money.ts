import { getCurrent } from './translationsService'

const formats: Partial<Record<string, Intl.NumberFormat>> = {}

/** The platform reckons in euro, in every language. */
export function writeMoney(amount: number): string {
  const { id } = getCurrent()
  return (formats[id] ??= new Intl.NumberFormat(id, { style: 'currency', currency: 'EUR' })).format(amount)
}
