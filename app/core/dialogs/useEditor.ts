import { shallowReactive } from 'vue'
import { draftOf, snapshotOf } from '../forms/draft'
import { type Conflict, isSame, merge, mergeInto, reset, type Sent } from '../forms/merge'
import { clashRefusal, type Refusal } from '../forms/refusal'
import { isGoneFor, isInDoubt, ServerError } from '../server/server'
import { refreshAll } from '../server/upToDate'
import { t, type TextKey } from '../texts/translationsService'

/*
 * Edits a copy of a record until the server holds what the form shows.
 *
 * - A dialog that edits a stored record states `reread`. Each save then sends the user's changes on top of the record as it is
 *   stored at that moment, and the form shows what is sent. Where others have changed the same, the user is told, and the next
 *   save keeps his own.
 * - Only what was valid and at rest is sent. What the user corrects while a save is running goes out in a further round, once it
 *   is so too. A form that is closed half-typed goes back to the version that was so last.
 * - The draft keeps its objects: parts of the form may hold them.
 * - Whatever must not be sent twice states `find` (for new records: `findNew`), and can't be changed from sending on until its
 *   result is known. So can't anything without `reread`.
 * - When a response is lost, the program looks at once what the server holds. What was saved is done; the rest is saved by the
 *   next press.
 */

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** The draft was sent and must not be sent twice: it can't be changed until its result is known. */
  isInDoubt: boolean
  /** Error of the last save. */
  refusal?: Refusal
  /** `isValid` tells whether the form can be sent as it stands, or undefined if it can't and was closed. */
  save: (isValid?: () => boolean | undefined) => Promise<void>
}

interface EditorOptions<Draft, Saved> {
  /**
   * Reads the stored record, in the same form as `record`, with everything that the form proposes in it; undefined if it was
   * deleted. `send` has to be repeatable, since it is called again when only its response was lost.
   */
  reread?: (() => Promise<Draft | undefined>) | null | false | 0 | ''
  /** Fields that depend on each other: they are merged as one value. */
  together?: readonly (keyof Draft & string)[]
  /**
   * Finds what has become of a draft whose response was lost: gives what `done` needs, or undefined if it wasn't saved. Also
   * called with each draft before it is sent first, to remember what was there before; that answer doesn't count.
   */
  find?: ((sent: Draft) => Promise<Saved | undefined>) | null | false
  /** To send the same twice does no harm, as when a target is set. */
  isRepeatable?: boolean
}

/** After this time without a change, the user has paused. */
const paused = () => new Promise(resolve => setTimeout(resolve, 1000))

const refused = (status: number, text: TextKey) => new ServerError(status, { message: t(text) })

/** For `catch`: a request has failed before anything was sent, so nothing can have been saved. */
function notSent(error: unknown): never {
  throw isInDoubt(error) ? refused(-1, navigator.onLine ? 'generic_error' : 'no_internet_connection') : error
}

/** Edits a copy of `record`; `send` saves it, and `done`, which is awaited, gets the response. */
export function useEditor<Draft extends object, Saved>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => unknown,
  { reread, together, find, isRepeatable }: EditorOptions<Draft, Saved> = {},
): Editor<Draft> {
  const isSentOnce = Boolean(find) || !reread
  /** Turns false when the user has no access to what `find` reads. */
  let canFind = Boolean(find)
  /** The stored record as it was read last. */
  let read = snapshotOf(record)
  /** The draft as it was valid and at rest last: at the press of the button, after a pause, or with what others have changed. */
  let ready = read
  /**
   * Drafts that the server may hold, or parts of them: the one that was saved last, and those sent since whose response was lost, or
   * of which one of several requests was refused.
   */
  let sentBefore: Sent<Draft>[] = []
  /** The response of a draft that was sent once, until `done` has succeeded. */
  let answer: { saved: Saved } | undefined
  /** Whether `find` has yet to tell what has become of the latest draft. */
  let isUnknown = false
  /** Whether something may have been saved that the page doesn't show yet. */
  let isPageLate = false
  let saves = 0

  /** Follows the form while a save is running, so that no half of a word is sent. */
  async function follow(isValid: () => boolean | undefined) {
    for (const save = ++saves; ;) {
      const seen = snapshotOf(editor.draft)
      await paused()
      if (!editor.saving || save !== saves) return
      const canBeSent = isValid()
      if (canBeSent === undefined) reset(editor.draft, ready)
      else if (canBeSent && isSame(seen, editor.draft)) ready = seen
    }
  }
  /** What is still being typed, looked up or uploaded isn't in the draft yet. */
  async function untilReady(isValid: () => boolean | undefined) {
    while (!isSame(ready, editor.draft) || isValid() === false) await paused()
  }

  /** Puts the user's changes on the record as it is stored now. */
  async function update() {
    if (!reread) return
    const now = await reread().catch((error: unknown) => {
      if (!isGoneFor(error)) throw error
      return undefined
    })
    if (!now) {
      isPageLate = true
      throw refused(404, 'deleted_meanwhile')
    }

    const conflicts: Conflict[] = []
    const tell = (conflict: Conflict) => conflicts.push(conflict)
    const known = { read, sent: sentBefore }
    // What the server adds to that version is no change by others.
    const typed = { read: ready, sent: [{ record: ready, from: {} as Draft }] }
    const draft = snapshotOf(editor.draft)
    const merged = merge(known, ready, now, { together, tell })
    mergeInto(editor.draft, typed, merged, { together, tell })
    const theirs = conflicts.length ? merge(known, ready, now, { together, givesWay: true }) : merged
    // The objects of the last version stay, since entries without an id are recognised by them.
    ;[read, ready] = [merge({ read }, read, now), merged]
    if (conflicts.length)
      throw new ServerError(409, clashRefusal(conflicts, swapFor(merge(typed, draft, theirs, { together, givesWay: true }))))
  }

  /** Toggles between the user's version and that of others. What he changes elsewhere meanwhile stays. */
  function swapFor(other: Draft) {
    let shown = snapshotOf(editor.draft)
    return () => {
      const left = snapshotOf(editor.draft)
      mergeInto(editor.draft, { read: shown }, other, { givesWay: true })
      ;[shown, other] = [snapshotOf(editor.draft), left]
    }
  }

  async function ask(sent: Draft) {
    if (!find || !canFind) return undefined
    return find(sent).catch((error: unknown) => {
      if (!isGoneFor(error)) throw error
      canFind = false
      return undefined
    })
  }

  /** Looks for the drafts whose response was lost. */
  async function findLost() {
    for (const { record: sent } of [...sentBefore].reverse()) {
      const saved = await ask(sent)
      if (saved === undefined) continue
      isUnknown = false
      // To send the latest changes too would save it twice.
      if (!isSame(sent, ready)) throw refused(409, 'saved_before_change')
      return { saved }
    }
    isUnknown = false
    return undefined
  }

  /** The draft to be sent; `find` has been asked for it before. */
  async function nextDraft() {
    const earlier = sentBefore.find(({ record: sent }) => isSame(sent, ready))
    if (earlier) return earlier.record
    const next = ready
    await ask(next).catch(notSent)
    return next
  }

  /** Sends the draft until the server holds what the form shows. */
  async function saveAll(isValid: () => boolean | undefined): Promise<{ saved: Saved }> {
    const found = await findLost()
    if (found) return found
    await update().catch(notSent)
    for (let isRepeated = false; ;) {
      const sent = await nextDraft()
      const version = { record: sent, from: read }
      const wasOffline = !navigator.onLine
      try {
        const saved = await send(snapshotOf(sent))
        sentBefore = [version]
        if (isSentOnce) return { saved }
        await untilReady(isValid)
        if (isSame(sent, ready)) return { saved }
        isPageLate = true
      } catch (error) {
        if (isInDoubt(error) && wasOffline) notSent(error)
        const isLost = isInDoubt(error)
        const isKnown = sentBefore.some(({ record: earlier, from }) => earlier === sent && isSame(from, read))
        if ((isLost || !isSentOnce) && !isKnown) sentBefore.push(version)
        if (!isLost) throw error
        isPageLate = true
        isUnknown = canFind
        // What matters is the lost response, not that looking for it has failed too.
        const orLost = (failure: unknown) => {
          throw isInDoubt(failure) ? error : failure
        }
        const found = await findLost().catch(orLost)
        if (found) return found
        if (isSentOnce || isRepeated) throw error
        await update().catch(orLost)
        if (!isSame(read, ready)) throw error
        // It was saved: send it again for the response.
        isRepeated = true
        continue
      }
      await update()
    }
  }

  const editor: Editor<Draft> = shallowReactive({
    draft: draftOf(record),
    saving: false,
    isInDoubt: false,

    async save(isValid = () => true) {
      if (editor.saving) return
      Object.assign(editor, { saving: true, isInDoubt: isSentOnce, refusal: undefined })
      ready = snapshotOf(editor.draft)
      void follow(isValid)
      try {
        const { saved } = (answer ??= await saveAll(isValid))
        if (!isSentOnce) answer = undefined
        await done(saved)
        answer = undefined
      } catch (error) {
        if (!(error instanceof ServerError)) throw error
        const { message, violationReport } = error.body ?? {}
        const isSafe = canFind || reread || isRepeatable || error.request?.startsWith('DELETE ')
        const text = !isInDoubt(error) ? 'generic_error' : isSafe ? 'saved_once' : 'maybe_saved'
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t(text), mayBeSaved: isInDoubt(error) }
      } finally {
        Object.assign(editor, { saving: false, isInDoubt: isUnknown || answer !== undefined })
        if (isPageLate) refreshAll()
        isPageLate = false
      }
    },
  })
  return editor
}
