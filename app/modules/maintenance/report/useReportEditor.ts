import type { PlannedActivity } from '../records'
import { effectScope, onScopeDispose, shallowReactive, watch } from 'vue'
import { type Editor, useEditor } from '@/core/dialogs/useEditor'
import { draftOf } from '@/core/forms/draft'
import { isRecord, readStored, removeStored, writeStored } from '@/core/storage'
import { getActivityById } from '../MntPlannedActivitesService'
import { withOwnChanges } from '@/core/forms/ownChanges'

/** A report being written; the period is edited as dates. */
export type ReportDraft = PlannedActivity & { since?: Date | null, until?: Date | null }

interface Kept { shown: PlannedActivity, draft: ReportDraft }
const isKept = (value: unknown): value is Kept => isRecord(value) && isRecord(value.shown) && isRecord(value.draft) && isRecord(value.draft.request)

export interface ReportEditor extends Editor<ReportDraft> {
  /** It begins with entries that were written before and never reached the server. */
  isRestored: boolean
  /** Starts from what the server has. */
  drop: () => void
}

/**
 * Makes the way to write a report where there may be no connection, and where others write too: what was entered outlasts
 * a failed save and a locked phone, and goes out on top of what the others have saved meanwhile.
 */
export function useReportEditor() {
  const scope = effectScope()
  let leave = () => {}
  onScopeDispose(() => leave())

  return function edit(shown: PlannedActivity, period: Pick<ReportDraft, 'since' | 'until'>, send: (activity: ReportDraft) => Promise<PlannedActivity>, done: (saved: PlannedActivity) => void) {
    const name = `mnt-activity-${shown.id}-unsaved`
    const kept = readStored(localStorage, name, isKept)
    const start: ReportDraft = { ...shown, ...period }
    /** As it was when the first entry was written: what others have changed since may be the same. */
    const before = kept?.shown ?? shown

    async function save(draft: ReportDraft) {
      const saved = await send(draft)
      isWorth = false
      return saved
    }
    async function reread(): Promise<ReportDraft> {
      // Whatever becomes of the dialog, the entries are kept until they are saved.
      isWorth = true
      return { ...await getActivityById(shown.id), ...period }
    }
    const draft = kept ? withOwnChanges<ReportDraft>(before, kept.draft, start) : start
    // What was written to close the activity may be taken up where only a part of the report is filled in.
    if (!period.until) for (const end of ['since', 'until'] as const) delete draft[end]
    const editor = useEditor<ReportDraft, PlannedActivity>({ ...before, ...period }, save, done, { reread })
    editor.draft = draftOf(draft)
    let isWorth = kept !== null

    scope.run(() => watch(editor.draft, draft => writeStored(localStorage, name, { shown: before, draft }), { deep: true }))
    leave = () => {
      scope.stop()
      if (!isWorth) removeStored(localStorage, name)
    }

    const report: ReportEditor = shallowReactive(Object.assign(editor, {
      isRestored: isWorth,
      drop() {
        Object.assign(editor.draft, draftOf(start))
        report.isRestored = isWorth = false
      },
    }))
    return report
  }
}
