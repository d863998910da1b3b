import type { CallModule } from '../../app/calls/records.ts'
import type { Priority, SolutionStatus } from '../../app/requests/records.ts'
import type { Collection, Row } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import type { Records, RequestRecord } from '../records.ts'
import { refuseForm, requiredField } from '../core/refusal.ts'
import { noticeModules } from './requestKinds.ts'

export const solutions: SolutionStatus[] = ['SOLVED', 'UNSOLVED']
export const priorities: Priority[] = ['LOW', 'MEDIUM', 'HIGH']

/** Reads a required field whose value must be one of the codes. */
const codeIn = <Code extends string>(body: Fields, field: string, codes: readonly Code[], label = field) =>
  codes.find(code => code === body.text(field)) ?? refuseForm({ [label]: [requiredField] })

/** Reads and validates the forms that open and close requests. */
export function requestForms({ components, requestCategories }: Records) {
  /** The id of a category or component in a form. A text that doesn't exist yet is added to the list. */
  function wordOf<Word extends Row & { description: string }>(words: Collection<Word>, sent: Fields, shared: Partial<Word>) {
    const description = sent.text('description').trim()
    if (sent.text('id')) return words.get(sent.text('id')).id
    if (!description) return null
    const known = words.first(
      word =>
        word.description.toLowerCase() === description.toLowerCase()
        && Object.entries(shared).every(([field, value]) => word[field as keyof Word] === value),
    )
    return (known ?? words.add({ ...shared, description })).id
  }

  const replacementsIn = (body: Fields, groupId: number) =>
    body.records('replacements').flatMap(row => {
      const componentId = wordOf(components, row.record('component'), { groupId })
      return componentId === null ? [] : [{ componentId, quantity: Math.max(1, Math.trunc(row.number('quantity') ?? 1)) }]
    })

  function openingIn(body: Fields, kind: CallModule, groupId: number) {
    requireFilled(body, { title: 'title' })
    const priority = codeIn(body, 'priority', priorities)
    const category = body.record(kind === 'maintenance' ? 'malfunctionCategory' : 'category')
    return {
      title: body.text('title').trim(),
      problemDescription: body.text('problemDescription'),
      priority,
      blocking: body.flag('blocking') ?? false,
      categoryId:
        wordOf(requestCategories, category, { groupId, module: noticeModules[kind] }) ?? refuseForm({ category: [requiredField] }),
    }
  }

  const solutionIn = (body: Fields, { kind, groupId }: RequestRecord) => {
    requireFilled(body, { solutionDescription: 'solution' })
    return {
      solutionStatus: codeIn(body, 'solutionStatus', solutions, 'status'),
      solutionDescription: body.text('solutionDescription').trim(),
      ...(kind === 'maintenance' && body.has('replacements') && { replacements: replacementsIn(body, groupId) }),
    }
  }

  return { openingIn, solutionIn, replacementsIn }
}
