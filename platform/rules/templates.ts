/*
 * Proposes the texts of a new action from the conditions of its rule. The placeholders must be
 * spelled exactly as `placeholdersOf` builds its keys, property name, type and then `name`,
 * `value` or `threshold`, or `fillText` leaves them unreplaced.
 */
import type { ActionType } from '../../app/modules/rct/records.ts'
import type { Fields } from '../core/fields.ts'
import type { Language } from '../core/refusal.ts'
import { longest } from './forms.ts'

const words = {
  en: { threshold: 'threshold', on: 'on', at: 'at' },
  it: { threshold: 'soglia', on: 'su', at: 'alle' },
}

/** The default texts of an action, with placeholders such as `{{objectName}}`. */
export function actionTemplate({ code }: Pick<ActionType, 'code'>, conditions: Fields[], language: Language) {
  const { threshold, on, at } = words[language]
  const partOf = (condition: Fields) => {
    const start = `${condition.text('propertyName')}_${condition.text('propertyType')}_`
    const limit = condition.text('propertyType') === 'NUMERIC' ? ` (${threshold}: {{${start}threshold}})` : ''
    return `{{${start}name}}: {{${start}value}}${limit}`
  }
  const what = conditions.map(partOf).join(', ')
  const [title, content] = ['{{appletName}}', what].map(start => `${start} ${on} {{objectName}}`) as [string, string]
  // Many conditions can make the content longer than allowed, so it falls back to the title. The
  // length is measured before the placeholders are filled.
  if (code === 'NOTIFICATION_DELIVERY') return { content: content.length > longest ? title : content }
  return {
    title,
    problemDescription: `${what}, ${at} {{timeStamp}}`,
    priority: 'MEDIUM',
    malfunctionCategory: null,
    itemMultiplicity: false,
    appletMultiplicity: false,
  }
}
