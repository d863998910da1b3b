import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { isEquivalent } from '../forms/isEquivalent'
import { joinMeanwhile, type Refusal } from '../forms/joinMeanwhile'
import { holds, type Join } from '../forms/ownChanges'
import { isGoneFor, isInDoubt, ServerError } from '../server/server'
import { refreshAll } from '../server/upToDate'
import { t } from '../texts/translationsService'

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** Error of the last save. */
  refusal?: Refusal
  save: () => Promise<void>
}

interface EditorOptions<Draft, Saved, Like> {
  /**
   * For stored records, which others may edit at the same time: loads the current version, in the same form as `record`, or
   * undefined if it was deleted. The user's changes are merged into it before saving.
   */
  reread?: (() => Promise<Draft | undefined>) | null | false | 0 | ''
  /** Replaces the merge by field, for records whose parts depend on each other. */
  join?: Join<Draft>
  /** For new records, to avoid duplicates when saving again after a lost response: finds similar stored records. */
  findLike?: (sent: Draft) => Promise<Like[]>
  /**
   * Finds the record whose response was lost, if it was stored. `added` are the similar records that didn't exist before the
   * first try. By default, it is the one of them that contains all data sent.
   */
  find?: (sent: Draft, added: Like[]) => Promise<Saved | undefined>
}

/** Error before anything was sent, so nothing can have been saved. */
const notSentError = () => new ServerError(-1, { message: t(navigator.onLine ? 'generic_error' : 'no_internet_connection') })

/** Edits a copy of a record until it is saved; `done` gets the response. Handles conflicts with other users and lost responses. */
export function useEditor<Draft extends object, Saved, Like extends { id?: unknown } = Saved & { id?: unknown }>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => void,
  { reread, join, findLike, find }: EditorOptions<Draft, Saved, Like> = {},
): Editor<Draft> {
  /** Copies of the drafts that were sent, but whose response was lost. */
  const lostDrafts: Draft[] = []
  /** Ids of similar records that weren't created by this editor. */
  const otherIds = new Set<unknown>()
  const merge = joinMeanwhile(record, join)

  async function mergedDraft() {
    if (!reread) return editor.draft
    const current = await reread().catch((error: unknown) => {
      if (!isGoneFor(error)) throw isInDoubt(error) ? notSentError() : error
      return undefined
    })
    if (!current) throw new ServerError(404, { message: t('deleted_meanwhile') })
    return merge(editor.draft, current, lostDrafts)
  }

  /** The record sent last, if it was stored although its response was lost. */
  async function findLost(sent: Draft) {
    const added = ((await findLike?.(sent)) ?? []).filter(({ id }) => !otherIds.has(id))
    const found = find ? await find(sent, added) : (added.find(record => holds(record, sent)) as Saved | undefined)
    // The record was stored without the latest changes; sending these would create a second one.
    if (found !== undefined && !isEquivalent(sent, editor.draft)) throw new ServerError(409, { message: t('saved_before_change') })
    if (found !== undefined || !added.length) return found
    // A similar record was added, which may be this one: ask the user to check. Saving again then creates a new one.
    for (const { id } of added) otherIds.add(id)
    throw new ServerError(409, { message: t('maybe_saved') })
  }

  async function sendOnce() {
    const found = lostDrafts.length ? await findLost(lostDrafts.at(-1)!) : undefined
    if (found !== undefined) return found
    if (!lostDrafts.length) for (const { id } of (await findLike?.(editor.draft)) ?? []) otherIds.add(id)
    const merged = await mergedDraft()
    const sent = draftOf(editor.draft)
    const wasOffline = !navigator.onLine
    try {
      return await send(merged)
    } catch (error) {
      if (!isInDoubt(error)) throw error
      if (wasOffline) throw notSentError()
      lostDrafts.push(sent)
      throw error
    }
  }

  const editor: Editor<Draft> = shallowReactive({
    draft: draftOf(record),
    saving: false,

    async save() {
      if (editor.saving) return
      editor.saving = true
      editor.refusal = undefined
      try {
        done(await sendOnce())
        // The page has reloaded its data after the lost response, so `done` may update an object that is no longer shown.
        if (lostDrafts.length) refreshAll()
      } catch (error) {
        if (!(error instanceof ServerError)) throw error
        const { message, violationReport } = error.body ?? {}
        const text = !isInDoubt(error) ? 'generic_error' : find || findLike ? 'saved_once' : 'maybe_saved'
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t(text) }
      } finally {
        editor.saving = false
      }
    },
  })
  return editor
}
