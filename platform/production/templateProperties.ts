import type { ValueType } from '../../app/modules/prd/templates/records.ts'
import type { Fields } from '../core/fields.ts'
import { type Message, refuseForm } from '../core/refusal.ts'
import type { Records, TemplatePropertyRecord } from '../records.ts'

interface Owner {
  id: number
  groupId: number
}
type Templates = Pick<Records, 'orderTemplates' | 'subTemplates' | 'templates'>

const taken: Message = {
  en: 'Another template has a property of this name, with other settings. Choose it from the list, or another name.',
  it: 'Un altro template ha una proprietà con questo nome e altre impostazioni. Sceglila dall’elenco, o usa un altro nome.',
}

/** Finds the template that may change a property: the one that created it or, once that is deleted, the first other one that uses it. */
export const propertyOwnerIn = ({ orderTemplates, subTemplates, templates }: Templates) => {
  const uses = (lists: { propertyIds: number[]; ipcPropertyIds?: number[] }[], id: number) =>
    lists.some(({ propertyIds, ipcPropertyIds = [] }) => propertyIds.includes(id) || ipcPropertyIds.includes(id))
  return ({ id, ownerTemplateId }: TemplatePropertyRecord) => {
    const all = [...templates, ...subTemplates, ...orderTemplates]
    return (
      all.find(template => template.id === ownerTemplateId)
      ?? all.find(template => uses([template, ...('stages' in template ? template.stages : [])], id))
    )
  }
}

const definitionIn = (form: Fields) => ({
  valueType: (form.text('valueType') || 'STRING') as ValueType,
  required: form.flag('required') ?? false,
  array: form.flag('array') ?? false,
  arrayDimension: form.number('arrayDimension'),
  processCapabilityCalculationEnabled: form.flag('processCapabilityCalculationEnabled') ?? false,
})

/** The id of the latest value that was added to a list of values; those of the demonstration lie below. */
let lastValueId = 1000

/** The properties in the forms of templates. They are shared by all templates of a group, but only their owner can change them. */
export function templatePropertyForms(records: Templates & Pick<Records, 'templateProperties'>) {
  const { templateProperties } = records
  const ownerOf = propertyOwnerIn(records)

  /** The stored property that a form means: by its id, or a new one by its name. */
  const knownFor = (form: Fields, group: number) =>
    templateProperties.first(({ id, groupId, name }) => {
      if (groupId !== group) return false
      return form.text('id') ? String(id) === form.text('id') : name.toLowerCase() === form.text('name').trim().toLowerCase()
    })

  /** Refuses new properties whose name stands for something else already. Call it before anything is stored. */
  function requireFreeNames(form: Fields, { groupId, id }: Pick<Owner, 'groupId'> & Partial<Owner>) {
    for (const part of [...form.records('stages'), ...form.records('subProductionTemplates')]) requireFreeNames(part, { groupId, id })
    for (const property of [...form.records('properties'), ...form.records('ipcProperties')]) {
      const known = property.text('id') ? undefined : knownFor(property, groupId)
      if (!known || (id && ownerOf(known)?.id === id)) continue
      const sent = { ...definitionIn(property), values: property.records('enumValues').map(entry => entry.text('value')) }
      const stored = { ...known, values: known.enumValues.map(({ value }) => value) }
      if (Object.entries(sent).some(([field, value]) => String(value) !== String(stored[field as keyof typeof sent])))
        refuseForm({ [known.name]: [taken] })
    }
  }

  /** Stores new properties, and changes to those that this template owns; others stay unchanged. */
  function readProperties(sent: Fields[], owner: Owner) {
    const ids = sent.flatMap(form => {
      const name = form.text('name').trim()
      if (!name) return []
      const known = knownFor(form, owner.groupId)
      if (known && (ownerOf(known) ?? owner).id !== owner.id) return known.id
      const changes = {
        name,
        ...definitionIn(form),
        enumValues: form.records('enumValues').map(entry => ({ id: entry.number('id') ?? ++lastValueId, value: entry.text('value') })),
        ownerTemplateId: owner.id,
      }
      return known ? Object.assign(known, changes).id : templateProperties.add({ ...changes, groupId: owner.groupId }).id
    })
    return [...new Set(ids)]
  }

  return { readProperties, requireFreeNames }
}
