/*
 * Turns the action of a rule into rows for display. `textsOf` yields the texts that may contain
 * parameters, `factsOf` the remaining values with label, icon and translated text. Both narrow the
 * action with `paramsOf`, which gives undefined for another type or for parameters that aren't
 * loaded, so a block of rows appears only for its own type and no switch is needed.
 */
import type { Fact } from './FactList.vue'
import type { TextKey } from '@/core/texts/translationsService'
import { fullName } from '@/core/organisation/fullName'
import { t, tIfKnown } from '@/core/texts/translationsService'
import { prioritySigns } from '@/requests/signs'
import { policyOf } from '../conditions'
import { shownHeader } from '../parameters/externalSystem'
import { type Action, paramsOf, type RequestOpeningParams } from '../records'

/**
 * An activity plan wraps its request one level deeper; unwrapping it here lets both types share
 * the rows for title, item and priority.
 */
const requestOf = (action: Action): RequestOpeningParams | undefined =>
  paramsOf(action, 'MNT_REQUEST_OPENING') ?? paramsOf(action, 'MNT_ACTIVITY_PLANNING')?.request

/** Texts of an action, which may contain parameters. */
export function textsOf(action: Action): { label: TextKey; text: string }[] {
  const texts = {
    title: requestOf(action)?.title,
    description: requestOf(action)?.problemDescription,
    message: paramsOf(action, 'NOTIFICATION_DELIVERY')?.info.content,
    url: paramsOf(action, 'EXTERNAL_SYSTEM')?.httpRequest.uri,
  }
  // Empty texts are dropped like undefined ones. An opening with only the title `Leak` gives a
  // single row labelled `title`.
  return Object.entries(texts).flatMap(([label, text]) => (text ? [{ label, text }] : []))
}

/**
 * A missing item or category is shown as `-`, while a missing priority leaves out its row.
 */
const requestFacts = ({ item, priority, malfunctionCategory }: RequestOpeningParams): Fact[] => [
  { label: 'item', text: item?.name ?? '-', icon: 'fa-archive' },
  ...(priority ? [{ label: 'priority', text: t(priority), icon: prioritySigns[priority] }] : []),
  { label: 'malfunction_category', text: malfunctionCategory ? tIfKnown(malfunctionCategory.description) : '-' },
]

/** The other parameters of an action, as label and text. */
export function factsOf(action: Action): Fact[] {
  // `opening` is kept apart from `request`, since a plan has a request too but gets no row for the
  // opening policy.
  const [request, opening, plan] = [requestOf(action), paramsOf(action, 'MNT_REQUEST_OPENING'), paramsOf(action, 'MNT_ACTIVITY_PLANNING')]
  // The defaults also cover other types of action, so `length` and `map` below have arrays to work
  // on.
  const { users = [], categories = [] } = paramsOf(action, 'NOTIFICATION_DELIVERY')?.recipients ?? {}
  const [advancement, call] = [paramsOf(action, 'PRD_STAGE_ADVANCEMENT'), paramsOf(action, 'EXTERNAL_SYSTEM')?.httpRequest]
  const listOf = (entries: { entry: string }[], none: TextKey) => (entries.length ? entries.map(({ entry }) => entry) : t(none))

  // The order here is the order of the rows. A deadline of 0 reads as `instant`, one of 3 as `3`
  // with the lower-case word for days. The note on missing recipients needs both lists to be
  // empty, so a single category replaces it.
  return [
    ...(request ? requestFacts(request) : []),
    ...(opening ? [{ label: 'rct_request_opening_type', text: t(policyOf(opening).label) }] : []),
    ...(plan
      ? [
          ...(plan.request.maintenanceAssistances ?? []).map(({ user }): Fact => ({
            label: 'maintenance_assistance',
            text: fullName(user),
            icon: 'fa-user',
          })),
          { label: 'opening_after', text: plan.daysDeadline ? `${plan.daysDeadline} ${t('days').toLowerCase()}` : t('instant') },
          { label: 'checklist', text: listOf(plan.checkList, 'no_checklist') },
          { label: 'questions', text: listOf(plan.questions, 'no_question') },
        ]
      : []),
    ...(action.type.code === 'NOTIFICATION_DELIVERY' && !users.length && !categories.length
      ? [{ label: 'notif_recipients', text: t('no_recipient') }]
      : []),
    ...categories.map(({ description }) => ({ label: 'tag', text: tIfKnown(description), icon: 'fa-tag' })),
    ...users.map(user => ({ label: 'user', text: fullName(user), icon: 'fa-user' })),
    ...(advancement ? [{ label: 'line', text: advancement.line?.name ?? '-', icon: 'fa-road' }] : []),
    ...(call
      ? [
          { label: 'method', text: call.method ?? '-' },
          ...Object.entries(call.headers ?? {}).map(([name, value]) => ({ label: name, isOwnWord: true, text: shownHeader(name, value) })),
        ]
      : []),
  ]
}
