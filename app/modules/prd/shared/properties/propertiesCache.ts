import type { TemplateProperty } from '../../templates/records'
import { toRaw } from 'vue'
import { draftOf } from '@/core/forms/draft'
import { isSame } from '@/core/forms/merge'

export const isNewProperty = ({ id }: Pick<TemplateProperty, 'id'>) => id === null || id === undefined

export const blankProperty = (name = ''): TemplateProperty => ({ name, valueType: null, required: false, enumValues: [] })

const alike = (name: string) => (other: TemplateProperty) => other.name.toLowerCase() === name.toLowerCase()

const isOne = (one: TemplateProperty, other: TemplateProperty) => (one.id ?? null) === (other.id ?? null) && one.name === other.name

/**
 * What the property editors of one dialog share until everything is stored: the properties that were named or changed in
 * any of them. The lists are all those that the dialog saves, shown or not, in which one property may stand several times.
 */
export function newPropertiesCache(lists: () => TemplateProperty[][]) {
  const cache: TemplateProperty[] = []
  const changes: TemplateProperty[] = []

  return {
    /** What a search offers: first what is new in this dialog, then the typed name unless there is one like it, then what the server found. */
    offer(found: readonly TemplateProperty[], text: string, listed: readonly TemplateProperty[]) {
      const isKnown = [...found, ...cache].some(alike(text))
      const offered = [
        ...cache.filter(entry => isNewProperty(entry) && entry.name.toLowerCase().startsWith(text.toLowerCase())).reverse(),
        ...(text && !isKnown ? [{ ...blankProperty(text), id: null }] : []),
        ...found.map(entry => cache.find(({ name }) => name === entry.name) ?? entry),
      ]
      return [...new Set(offered)].filter(({ name }) => !listed.some(alike(name)))
    },

    /** A name that was made up here can be chosen elsewhere in the dialog. */
    keep(chosen: TemplateProperty) {
      if (isNewProperty(chosen) && !cache.some(({ name }) => name === chosen.name)) cache.push(chosen)
    },

    /** A change in one list counts in all. */
    change(changed: TemplateProperty) {
      changes.push(changed)
      for (const list of lists()) {
        for (const [index, own] of list.entries()) {
          if (toRaw(own) !== toRaw(changed) && isOne(own, changed)) list[index] = draftOf(changed)
        }
      }
      const known = cache.findIndex(({ name }) => name === changed.name)
      if (known < 0) cache.push(changed)
      else cache[known] = draftOf(changed)
    },

    /**
     * Gives each property one definition in the whole record that is about to be sent, for the server stores only one: that which
     * was changed here, else the stored one. Others may have used or changed it meanwhile.
     */
    unify<Record extends Holder>(record: Record, stored?: Holder): Record {
      const [sent, known] = [record, stored].map(holder => (holder ? listsIn(holder).flat() : [])) as [
        TemplateProperty[],
        TemplateProperty[],
      ]
      const definitionOf = (property: TemplateProperty) => {
        const present = known.find(other => isOne(other, property))
        const isChanged = changes.some(other => isOne(other, property))
        return (isChanged && sent.find(other => isOne(other, property) && !isSame(other, present))) || present || property
      }
      for (const list of listsIn(record)) list.splice(0, Infinity, ...list.map(definitionOf))
      return record
    },
  }
}

interface Holder {
  properties: TemplateProperty[]
  ipcProperties?: TemplateProperty[]
  stages?: readonly Holder[]
  subProductionTemplates?: readonly Holder[]
}
const listsIn = ({ properties, ipcProperties, stages = [], subProductionTemplates = [] }: Holder): TemplateProperty[][] => [
  properties,
  ...(ipcProperties ? [ipcProperties] : []),
  ...[...stages, ...subProductionTemplates].flatMap(listsIn),
]

/** For the dialog that saves a template, or a part of one, with all that it holds. */
export const cacheFor = (draft: Holder) => newPropertiesCache(() => listsIn(draft))

export type PropertiesCache = ReturnType<typeof newPropertiesCache>
