import type { ReportDraft } from './useReportEditor'
import { isEquivalent } from '@/core/forms/isEquivalent'

/** The entered values, without the ids that the server adds to new components. */
const contentOf = ({ since, until, startTime, endTime, checkList, questions, request }: ReportDraft) => [
  since,
  until,
  startTime,
  endTime,
  checkList.map(({ value, notes }) => [value || null, notes || null]),
  questions.map(({ value }) => value || null),
  (request.maintenanceAssistances ?? []).map(({ involvementDuration }) => involvementDuration),
  (request.replacements ?? []).map(({ component, quantity }) => [component?.description, quantity]),
]

export const isSameReport = (one: ReportDraft, other: ReportDraft) => isEquivalent(contentOf(one), contentOf(other))
