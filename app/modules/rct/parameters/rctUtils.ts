import type { TriggerCondition } from '../records'

interface Param {
  /** Stands in a text between double braces. */
  name: string
  /** Text key of what it stands for. */
  des: string
}

const generics: Param[] = [
  { name: 'timeStamp', des: 'rct_timestamp_des' },
  { name: 'objectName', des: 'rct_object_des' },
  { name: 'appletName', des: 'rct_applet_name_des' },
]

const literally = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** The parameters that texts of a rule may hold, and how they are found there. */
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
  /** Missing in what was simply typed. */
  param?: 'known' | 'unknown'
}

/** What stands between the matches is at even places, what the one group of the pattern has found at odd ones. */
const partsBy = (text: string, pattern: RegExp, param: TextPart['param']): TextPart[] =>
  text
    .split(pattern)
    .map((part, index): TextPart => (index % 2 ? { text: part, param } : { text: part }))
    .filter(({ text, param }) => text || param)

/** A text cut at its parameters, to be drawn piece by piece: nothing in it is ever markup. */
export const formatContent = (text: string | null | undefined, goodRegex: RegExp): TextPart[] =>
  partsBy(text ?? '', goodRegex, 'known').flatMap(part => (part.param ? part : partsBy(part.text, /\{\{([^}]+)\}\}/g, 'unknown')))
