/*
 * Posts a support ticket, which may belong to no particular module, to the server's `support`
 * resource.
 */
import type { ModuleCode } from '@/core/constants'
import { getResourcePath } from '@/core/server/restUtils'
import { post } from '@/core/server/server'

export interface SupportTicket {
  module: ModuleCode | null
  summary: string
  description: string
}

export const sendTicket = (ticket: SupportTicket) => post(getResourcePath('support'), ticket)
