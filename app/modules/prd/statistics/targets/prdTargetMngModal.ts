import { openDialog } from '@/core/dialogs/dialogs'

/** Lists the targets of the group and all items; true if some were changed. */
export async function open(): Promise<boolean> {
  const outcome = { isChanged: false }
  await openDialog(() => import('./TargetMngDialog.vue'), { outcome })
  return outcome.isChanged
}
