import { ServerError } from '../server/server'
import { t, type TextKey } from '../texts/translationsService'

/** Tells whoever saves what somebody else has changed as well; saving again replaces that. */
export const changedByBoth = (fields: TextKey[]) =>
  new ServerError(409, { message: t('changed_meanwhile'), violationReport: Object.fromEntries(fields.map(field => [field, [t('changed_by_both')]])) })
