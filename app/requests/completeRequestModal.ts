import type { CallModule } from '@/calls/records'
import type { Request } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { kindOf } from './kinds'

/** Closes a request, or edits the solution of a closed one. */
export const open = async (request: Request, module: CallModule) =>
  openDialog(() => import('./editor/CompleteRequestDialog.vue'), { request, kind: await kindOf(module) })
