/*
 * Serves the choices offered in the forms of requests. Categories and components come from the
 * records through one shared handler, which picks the words of the right groups and can apply a
 * further test. Maintenance and production use it to share a single collection of categories,
 * split by module. Statuses, solutions and priorities are fixed lists of codes.
 */
import type { RequestStatus } from '../../app/requests/records.ts'
import type { Call } from '../core/api.ts'
import { type Collection, pageOf, type Row } from '../core/collection.ts'
import { priorities, solutions } from '../requests/requestForms.ts'
import { described } from '../requests/requestViews.ts'
import type { Service } from '../server.ts'

const statuses: RequestStatus[] = ['PENDING', 'ACCEPTED', 'CLOSED']
/**
 * The keys are also the paths of the routes, so renaming one changes what clients must call.
 */
const lists = { requestStatus: statuses, requestSolutionStatus: solutions, requestPriorities: priorities }

/** The options in the forms of requests: categories, components, priorities and statuses. */
export const requestOptions: Service = ({ at, records: { components, requestCategories } }) => {
  /** Customers also get the categories and components of their supplier, who maintains their machines. */
  const ofGroup =
    <Word extends Row & { groupId: number; description: string }>(words: Collection<Word>, isMeant: (word: Word) => boolean = () => true) =>
    ({ caller, query }: Call) =>
      pageOf(
        words.where(word => [caller.group.id, caller.group.supplierId].includes(word.groupId) && isMeant(word)),
        query,
        {
          search: ({ description }) => [description],
          sort: ({ description }) => description,
        },
        described,
      )

  const maintenance = at('vorkanta-maintenance')
  maintenance.get(
    'malfunctionCategories',
    ofGroup(requestCategories, ({ module }) => module === 'MAINTENANCE'),
  )
  maintenance.get('components', ofGroup(components))
  // These lists are the same for every caller and aren't paged. Each code is wrapped in an object,
  // as in `{ code: 'PENDING' }`.
  for (const [path, codes] of Object.entries(lists)) maintenance.get(path, () => ({ list: codes.map(code => ({ code })) }))
  at('vorkanta-production').get(
    'productionRequestCategories',
    ofGroup(requestCategories, ({ module }) => module === 'PRODUCTION'),
  )
}
