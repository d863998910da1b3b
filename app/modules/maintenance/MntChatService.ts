/*
 * Chat client of the requests, bound to the maintenance module.
 */
import { modules } from '@/core/constants'
import { chatsOf } from '@/requests/clients'

export const MntChatService = chatsOf(modules.maintenance)
