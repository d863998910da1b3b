import type { ContractId } from '@/core/ids'
import { getAuthResourcePath } from '@/core/server/restUtils'
import { get, post } from '@/core/server/server'

/** The newest version of the agreement; its text is markup. */
export interface TermsContract {
  id: ContractId
  text: string
}

export const getLatestContract = () => get<TermsContract>(getAuthResourcePath('groupContracts/latestVersion'))
export const acceptContrat = (id: ContractId) => post(getAuthResourcePath('groupContracts/:id/acceptance'), undefined, { id })
