import { openDialog } from '@/core/dialogs/dialogs'

/** Shows all targets of the group and its items; true when some have changed. */
export async function open(): Promise<boolean> {
  const outcome = { isChanged: false }
  await openDialog(() => import('./TargetMngDialog.vue'), { outcome })
  return outcome.isChanged
}
