import type { ActionLog, ActionStatus, ExecutedAction } from '../records'
import type { Value } from '@/modules/tel/records'
import { open } from '@/core/dialogs/genericTextModal'
import { readJson } from '@/core/readJson'
import { isRecord } from '@/core/storage'
import { t } from '@/core/texts/translationsService'
import { writeValue } from '@/modules/tel/shared/values'

export interface LogEntry {
  type: string
  value: string
  propertyName: string
  objectName: string
  action?: ExecutedAction
}

/** Reads the trigger of a logged action. Missing or invalid values are left empty. */
export function readEntry({ messagePayload, executedAction }: ActionLog): LogEntry {
  const payload = readJson(messagePayload ?? '')
  const { type, value, propertyName, objectName } = isRecord(payload) ? payload : {}
  const textOf = (field: unknown) => (typeof field === 'string' ? field : '')
  return {
    type: textOf(type),
    propertyName: textOf(propertyName),
    objectName: textOf(objectName),
    value: ['string', 'number', 'boolean'].includes(typeof value) ? writeValue(value as Value) : '',
    action: executedAction?.[0],
  }
}

export const statusSigns: Record<ActionStatus, { icon: string; text: string; color?: string }> = {
  COMPLETED: { icon: 'fa-check', text: 'rct_completed', color: 'positive' },
  FAILED: { icon: 'fa-ban', text: 'rct_failed', color: 'negative' },
  IN_PROGRESS: { icon: 'fa-ellipsis-h', text: 'rct_in_progress' },
}

/** Limits the length of shown responses from external systems. */
const longest = 20_000

/** Shows the response of an external system as plain text, for security. */
export const showError = ({ output, actionType }: ExecutedAction) =>
  open({
    title: t('action_failed'),
    content: output && output.length > longest ? `${output.slice(0, longest)}…` : (output ?? ''),
    isText: true,
    size: 'md',
    wellText: t(actionType),
    wellIcon: 'fa-bolt',
  })
