/*
 * Whoever may manage documents may also read them; consumers may only read.
 */
import { holds } from '@/core/session/permissions'

export const mayManageDocuments = () => holds('ADMIN') || holds('DCTX.DCTX_DOCUMENT_MANAGER')
export const mayReadDocuments = () => mayManageDocuments() || holds('DCTX.DCTX_CONSUMER')
