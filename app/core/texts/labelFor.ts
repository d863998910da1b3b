import { t } from './translationsService'

/** What a control does, and to which record: those that every row has can't be told apart by ear otherwise. */
export const labelFor = (text: string, name?: string | null) => name ? `${t(text)}: ${name}` : t(text)
