import type { TemplateProperty } from '../../templates/records'
import { toRaw } from 'vue'
import { draftOf } from '@/core/forms/draft'
import { withKeyOf } from '@/core/forms/keyOf'
import { isSame } from '@/core/forms/merge'

export const isNewProperty = ({ id }: Pick<TemplateProperty, 'id'>) => id === null || id === undefined

export const blankProperty = (name = ''): TemplateProperty => ({ name, valueType: null, required: false, enumValues: [] })

const hasName = (name: string) => (other: TemplateProperty) => other.name.toLowerCase() === name.toLowerCase()

const isSameProperty = (one: TemplateProperty, other: TemplateProperty) =>
  (one.id ?? null) === (other.id ?? null) && one.name === other.name

/**
 * Properties that were created or changed in a dialog, shared by all its property editors until the dialog is saved.
 * `lists` returns all lists of properties that the dialog saves; one property can be in several of them.
 */
export function newPropertiesCache(lists: () => TemplateProperty[][]) {
  const cache: TemplateProperty[] = []
  const changes: TemplateProperty[] = []

  return {
    /** Search results: new properties of this dialog, the typed name if no property has it, then those found by the server. */
    offer(found: readonly TemplateProperty[], text: string, listed: readonly TemplateProperty[]) {
      const isKnown = [...found, ...cache].some(hasName(text))
      const offered = [
        ...cache.filter(entry => isNewProperty(entry) && entry.name.toLowerCase().startsWith(text.toLowerCase())).reverse(),
        ...(text && !isKnown ? [{ ...blankProperty(text), id: null }] : []),
        ...found.map(entry => cache.find(({ name }) => name === entry.name) ?? entry),
      ]
      return [...new Set(offered)].filter(({ name }) => !listed.some(hasName(name)))
    },

    /** Makes a new property available in the other editors of the dialog. */
    keep(chosen: TemplateProperty) {
      if (isNewProperty(chosen) && !cache.some(({ name }) => name === chosen.name)) cache.push(chosen)
    },

    /** Applies a change to all lists. */
    change(changed: TemplateProperty) {
      changes.push(changed)
      for (const list of lists()) {
        for (const [index, own] of list.entries()) {
          if (toRaw(own) !== toRaw(changed) && isSameProperty(own, changed)) list[index] = withKeyOf(own, draftOf(changed))
        }
      }
      const known = cache.findIndex(({ name }) => name === changed.name)
      if (known < 0) cache.push(changed)
      else cache[known] = draftOf(changed)
    },

    /**
     * Call it before saving: gives each property the same definition everywhere in the record, as the server stores only one.
     * Prefers a definition changed in this dialog over the stored one, which others may have changed meanwhile.
     */
    unify<Record extends Holder>(record: Record, stored?: Holder): Record {
      const [sent, known] = [record, stored].map(holder => (holder ? listsIn(holder).flat() : [])) as [
        TemplateProperty[],
        TemplateProperty[],
      ]
      const definitionOf = (property: TemplateProperty) => {
        const present = known.find(other => isSameProperty(other, property))
        const isChanged = changes.some(other => isSameProperty(other, property))
        return (isChanged && sent.find(other => isSameProperty(other, property) && !isSame(other, present))) || present || property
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

/** For dialogs that save a template, a stage or a sub-production. */
export const cacheFor = (draft: Holder) => newPropertiesCache(() => listsIn(draft))

export type PropertiesCache = ReturnType<typeof newPropertiesCache>
