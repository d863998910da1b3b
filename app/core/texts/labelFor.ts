import { t } from './translationsService'

/** Accessible label with the record's name, as in `Edit: Ann`, since every row has the same controls. */
export const labelFor = (text: string, name?: string | null) => name ? `${t(text)}: ${name}` : t(text)
