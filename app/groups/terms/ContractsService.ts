import type { ContractId } from '@/core/ids'
import { getAuthResourcePath } from '@/core/server/restUtils'
import { get, post } from '@/core/server/server'

/** Latest version of the terms of use; the text is HTML. */
export interface TermsContract {
  id: ContractId
  text: string
}

export const getLatestContract = () => get<TermsContract>(getAuthResourcePath('groupContracts/latestVersion'))
export const acceptContrat = (id: ContractId) => post(getAuthResourcePath('groupContracts/:id/acceptance'), undefined, { id })
