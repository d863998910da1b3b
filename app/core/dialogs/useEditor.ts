import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { isEquivalent } from '../forms/isEquivalent'
import { joinMeanwhile, type Refusal } from '../forms/joinMeanwhile'
import { holds, type Join } from '../forms/ownChanges'
import { reloadAfterLostResponse } from '../server/lostResponses'
import { isGoneFor, isInDoubt, ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { forgetFailures } from '../toasts/toasts'

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** Why the last save failed. */
  refusal?: Refusal
  save: () => Promise<void>
}

interface Circumstances<Draft, Saved, Like> {
  /**
   * For a stored record, which others work on too: gives it as it stands by now, in the form in which the editor got it, or
   * nothing once it is deleted. Only what was changed here is changed there.
   */
  reread?: (() => Promise<Draft | undefined>) | null | false | 0 | ''
  /** In place of field by field, for a record whose parts only make sense together. */
  join?: Join<Draft>
  /** For a new record that must not be stored twice: gives the stored ones that look like it. */
  findLike?: (sent: Draft) => Promise<Like[]>
  /**
   * Gives what was sent without an answer, if it is stored. `added` are those like it that weren't there before the first try.
   * Without this, it is the one of them that holds all that was sent.
   */
  find?: (sent: Draft, added: Like[]) => Promise<Saved | undefined>
}

/** Nothing can have been saved yet. */
const unsent = () => new ServerError(-1, { message: t(navigator.onLine ? 'generic_error' : 'no_internet_connection') })

/** Edits a copy of a record until the server takes it; `done` gets the server's answer. */
export function useEditor<Draft extends object, Saved, Like extends { id?: unknown } = Saved & { id?: unknown }>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => void,
  { reread, join, findLike, find }: Circumstances<Draft, Saved, Like> = {},
): Editor<Draft> {
  /** Copies that were sent without an answer. */
  const lost: Draft[] = []
  /** The identifiers of those like it that are somebody else's. */
  const others = new Set<unknown>()
  const joinOthers = joinMeanwhile(record, join)

  async function joined() {
    if (!reread) return editor.draft
    const current = await reread().catch((error: unknown) => {
      if (!isGoneFor(error)) throw isInDoubt(error) ? unsent() : error
      // It is said here, and more to the point.
      forgetFailures()
      return undefined
    })
    if (!current) throw new ServerError(404, { message: t('deleted_meanwhile') })
    return joinOthers(editor.draft, current, lost)
  }

  /** What was sent last, if it is stored although its answer was lost. */
  async function findLost(sent: Draft) {
    const added = (await findLike?.(sent) ?? []).filter(({ id }) => !others.has(id))
    const found = find ? await find(sent, added) : added.find(record => holds(record, sent)) as Saved | undefined
    // What was changed since would need an entry of its own.
    if (found !== undefined && !isEquivalent(sent, editor.draft)) throw new ServerError(409, { message: t('saved_before_change') })
    if (found !== undefined || !added.length) return found
    // One of them may be it all the same. Whoever saves again has looked.
    for (const { id } of added) others.add(id)
    throw new ServerError(409, { message: t('maybe_saved') })
  }

  async function sendOnce() {
    const found = lost.length ? await findLost(lost.at(-1)!) : undefined
    if (found !== undefined) return found
    if (!lost.length) for (const { id } of await findLike?.(editor.draft) ?? []) others.add(id)
    const whole = await joined()
    const sent = draftOf(editor.draft)
    const isCut = !navigator.onLine
    try {
      return await send(whole)
    }
    catch (error) {
      if (!isInDoubt(error)) throw error
      if (isCut) throw unsent()
      lost.push(sent)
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
      forgetFailures()
      try {
        done(await sendOnce())
        // What the page shows was loaded anew when the answer was lost, and so isn't what the dialog was opened with.
        if (lost.length) reloadAfterLostResponse()
      }
      catch (error) {
        if (!(error instanceof ServerError)) throw error
        const { message, violationReport } = error.body ?? {}
        const text = !isInDoubt(error) ? 'generic_error' : find || findLike ? 'saved_once' : 'maybe_saved'
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t(text) }
      }
      finally {
        editor.saving = false
      }
    },
  })
  return editor
}
