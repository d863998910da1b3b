/*
 * Maps each result of a check to its icon, text key and tone; the Record type demands an entry for
 * every CheckResult.
 */
import type { CheckResult } from './records'

export const checkResults: Record<CheckResult, { icon: string; text: string; tone: string }> = {
  SUCCESSFULLY_DONE: { icon: 'fa-check', text: 'checklist_success', tone: 'good' },
  UNSUCCESSFULLY_DONE: { icon: 'fa-ban', text: 'checklist_problem', tone: 'bad' },
  UNDONE: { icon: 'fa-times', text: 'checklist_not_executed', tone: 'none' },
}
