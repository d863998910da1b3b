import type { ReportDraft } from './useReportEditor'
import { isEquivalent } from '@/core/forms/isEquivalent'

/** What was entered, whatever identifiers the server has given to new words in it. */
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

/** Whether two reports say the same. */
export const isSameReport = (one: ReportDraft, other: ReportDraft) => isEquivalent(contentOf(one), contentOf(other))
