import type { TriggerCondition } from '../records'

interface Param {
  /** Written in a text as `{{name}}`. */
  name: string
  /** Text key of the description. */
  des: string
}

const generics: Param[] = [
  { name: 'timeStamp', des: 'rct_timestamp_des' },
  { name: 'objectName', des: 'rct_object_des' },
  { name: 'appletName', des: 'rct_applet_name_des' },
]

const literally = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** The parameters available in a rule's texts, and a pattern that finds them. */
export function getParamInputObj(conditions: readonly TriggerCondition[]) {
  const properties = conditions.map(({ propertyName, type }) => ({
    propertyName,
    params: ['name', 'value', 'threshold'].map((part): Param => ({
      name: `${propertyName}_${type.propertyType}_${part}`,
      des: `rct_${part === 'name' ? 'property_name' : part}_des`,
    })),
  }))
  const names = [...properties.flatMap(({ params }) => params), ...generics].map(({ name }) => literally(name))
  return { paramsMsg: { properties, generics }, goodRegex: new RegExp(`\\{\\{(${names.join('|')})\\}\\}`, 'g') }
}

export interface TextPart {
  text: string
  /** Undefined for plain text. */
  param?: 'known' | 'unknown'
}

/** `split` with a capturing group returns plain text at even indexes and matches at odd ones. */
const partsBy = (text: string, pattern: RegExp, param: TextPart['param']): TextPart[] =>
  text
    .split(pattern)
    .map((part, index): TextPart => (index % 2 ? { text: part, param } : { text: part }))
    .filter(({ text, param }) => text || param)

/** Splits a text into plain text and parameters. Rendering the parts as text prevents HTML injection. */
export const formatContent = (text: string | null | undefined, goodRegex: RegExp): TextPart[] =>
  partsBy(text ?? '', goodRegex, 'known').flatMap(part => (part.param ? part : partsBy(part.text, /\{\{([^}]+)\}\}/g, 'unknown')))
