import type { PlannedActivity } from '../records'
import { effectScope, onScopeDispose, shallowReactive, watch } from 'vue'
import { type Editor, useEditor } from '@/core/dialogs/useEditor'
import { draftOf } from '@/core/forms/draft'
import { merge } from '@/core/forms/merge'
import { getUser as getProfile } from '@/core/session/vrkAuthenticationService'
import { isRecord, readStored, removeStored, writeStored } from '@/core/storage'
import { getActivityById } from '../MntPlannedActivitesService'
import { isSameReport } from './isSameReport'

/** A report being written; the period is edited as dates. */
export type ReportDraft = PlannedActivity & { since?: Date | null; until?: Date | null }

const isList = (value: unknown, isEntry: (entry: Record<string, unknown>) => boolean) =>
  Array.isArray(value) && value.every(entry => isRecord(entry) && isEntry(entry))
const isDraft = (value: unknown): value is ReportDraft =>
  isRecord(value)
  && isRecord(value.request)
  && [value.checkList, value.questions].every(list => isList(list, ({ entry }) => typeof entry === 'string'))
  && isList(value.request.maintenanceAssistances ?? [], ({ user }) => isRecord(user))
  && isList(value.request.replacements ?? [], ({ component }) => isRecord(component ?? {}))

/** What was entered lies between the form as it was opened, with what it proposed, and the draft. */
interface Kept {
  shown: PlannedActivity
  opened: ReportDraft
  draft: ReportDraft
}
const isKept = (value: unknown): value is Kept => isRecord(value) && [value.shown, value.opened, value.draft].every(isDraft)

export interface ReportEditor extends Editor<ReportDraft> {
  /** It begins with entries that were written before and never reached the server. */
  isRestored: boolean
  /** Starts from what the server has. */
  drop: () => void
}

interface ReportForm {
  /** Each form keeps its own entries: it sends nothing that it doesn't show. */
  name: string
  /** Puts into an activity what the form proposes where nothing is stored. */
  propose: (activity: PlannedActivity) => ReportDraft
  /** Gets the draft on top of the activity as it stands now. */
  send: (draft: ReportDraft, current: PlannedActivity) => Promise<PlannedActivity>
}

/**
 * Makes the way to write a report where there may be no connection, and where others write too: what was entered outlasts
 * a failed save and a locked phone, and goes out on top of what the others have saved meanwhile.
 */
export function useReportEditor() {
  const scope = effectScope()
  let leave = () => {}
  onScopeDispose(() => leave())

  return function edit(shown: PlannedActivity, { name: form, propose, send }: ReportForm, done: (saved: PlannedActivity) => void) {
    const name = `mnt-activity-${shown.id}-${form}-of-${getProfile()?.vrkId}`
    const kept = readStored(localStorage, name, isKept)
    const start = propose(shown)
    const draft = kept ? merge({ read: kept.opened }, kept.draft, start) : start
    /** What was entered as it stood at that time, since others may have changed the same; the rest as it stands now. */
    const before = kept ? merge<PlannedActivity>({ read: kept.draft }, kept.shown, shown) : shown
    // What has reached the server, though its answer was lost, is not unsaved.
    let keepsDraft = !isSameReport(draft, start)

    let current = shown
    async function save(draft: ReportDraft) {
      const saved = await send(draft, current)
      keepsDraft = false
      return saved
    }
    async function reread() {
      // Whatever becomes of the dialog, the entries are kept until they are saved.
      keepsDraft = true
      current = await getActivityById(shown.id)
      return propose(current)
    }
    const editor = useEditor(propose(before), save, done, { reread })
    editor.draft = draftOf(draft)

    scope.run(() => watch(editor.draft, draft => writeStored(localStorage, name, { shown: before, opened: start, draft }), { deep: true }))
    leave = () => {
      scope.stop()
      if (!keepsDraft) removeStored(localStorage, name)
    }

    const report: ReportEditor = shallowReactive(
      Object.assign(editor, {
        isRestored: keepsDraft,
        drop() {
          Object.assign(editor.draft, draftOf(start))
          report.isRestored = keepsDraft = false
        },
      }),
    )
    return report
  }
}
