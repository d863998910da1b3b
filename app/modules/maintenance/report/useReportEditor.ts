import type { PlannedActivity } from '../records'
import { effectScope, onScopeDispose, shallowReactive, watch } from 'vue'
import { type Editor, useEditor } from '@/core/dialogs/useEditor'
import { merge, reset } from '@/core/forms/merge'
import { getUser as getProfile } from '@/core/session/vrkAuthenticationService'
import { isRecord, readStored, removeStored, writeStored } from '@/core/storage'
import { getActivityById } from '../MntPlannedActivitesService'
import { isSameReport } from './isSameReport'

/** A report in a form; `since` and `until` are the edited period. */
export type ReportDraft = PlannedActivity & { since?: Date | null; until?: Date | null }

const isList = (value: unknown, isEntry: (entry: Record<string, unknown>) => boolean) =>
  Array.isArray(value) && value.every(entry => isRecord(entry) && isEntry(entry))
const isDraft = (value: unknown): value is ReportDraft =>
  isRecord(value)
  && isRecord(value.request)
  && [value.checkList, value.questions].every(list => isList(list, ({ entry }) => typeof entry === 'string'))
  && isList(value.request.maintenanceAssistances ?? [], ({ user }) => isRecord(user))
  && isList(value.request.replacements ?? [], ({ component }) => isRecord(component ?? {}))

/** Unsaved entries in local storage. The user's changes are the difference between `opened` (with default values) and `draft`. */
interface StoredEntries {
  shown: PlannedActivity
  opened: ReportDraft
  draft: ReportDraft
}
const isStoredEntries = (value: unknown): value is StoredEntries =>
  isRecord(value) && [value.shown, value.opened, value.draft].every(isDraft)

export interface ReportEditor extends Editor<ReportDraft> {
  /** The form contains restored entries that were never saved. */
  isRestored: boolean
  /** Discards the restored entries. */
  discard: () => void
}

interface ReportForm {
  /** Part of the storage key: the entries of each form are stored separately. */
  name: string
  /** Adds the form's default values to an activity. */
  withDefaults: (activity: PlannedActivity) => ReportDraft
  /** Saves the draft, which is merged with `current`, the latest version of the activity. */
  send: (draft: ReportDraft, current: PlannedActivity) => Promise<PlannedActivity>
}

/**
 * Editor for a report. Entries are stored in local storage until they are saved, so they survive a lost connection and a
 * closed app. When saving, they are merged with changes that others have saved meanwhile.
 */
export function useReportEditor() {
  const scope = effectScope()
  let leave = () => {}
  onScopeDispose(() => leave())

  return function edit(shown: PlannedActivity, { name: form, withDefaults, send }: ReportForm, done: (saved: PlannedActivity) => void) {
    const name = `mnt-activity-${shown.id}-${form}-of-${getProfile()?.vrkId}`
    const stored = readStored(localStorage, name, isStoredEntries)
    const start = withDefaults(shown)
    const draft = stored ? merge({ read: stored.opened }, stored.draft, start) : start
    /** Base of the merge: for restored entries the values at that time (to detect conflicts), otherwise the current ones. */
    const before = stored ? merge<PlannedActivity>({ read: stored.draft }, stored.shown, shown) : shown
    // False if the entries were saved, even if the response was lost.
    let keepsDraft = !isSameReport(draft, start)

    let current = shown
    async function save(draft: ReportDraft) {
      const saved = await send(draft, current)
      keepsDraft = false
      return saved
    }
    async function reread() {
      // Saving has failed, so the entries are stored even if the dialog is closed.
      keepsDraft = true
      current = await getActivityById(shown.id)
      return withDefaults(current)
    }
    const editor = useEditor(withDefaults(before), save, done, { reread })
    reset(editor.draft, draft)

    scope.run(() => watch(editor.draft, draft => writeStored(localStorage, name, { shown: before, opened: start, draft }), { deep: true }))
    leave = () => {
      scope.stop()
      if (!keepsDraft) removeStored(localStorage, name)
    }

    const report: ReportEditor = shallowReactive(
      Object.assign(editor, {
        isRestored: keepsDraft,
        discard() {
          reset(editor.draft, start)
          report.isRestored = keepsDraft = false
        },
      }),
    )
    return report
  }
}
