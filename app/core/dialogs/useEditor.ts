import { shallowReactive, toRaw } from 'vue'
import { draftOf, snapshotOf } from '../forms/draft'
import { type Conflict, isSame, merge, type Sent } from '../forms/merge'
import { clashRefusal, type Refusal } from '../forms/refusal'
import { isGoneFor, isInDoubt, ServerError } from '../server/server'
import { refreshAll } from '../server/upToDate'
import { t, type TextKey } from '../texts/translationsService'

/*
 * Edits a copy of a record until the server holds what the form shows.
 *
 * - A dialog that edits a stored record states `reread`. Each save then sends the user's changes on top of the record as it is
 *   stored at that moment, and the form shows what is sent. Where others have changed the same, the user is told, and the next
 *   save keeps his own. What he corrects while a save is running is saved in a further round.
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
  /**
   * `isValid` tells whether the form can be sent as it stands, or undefined once it was closed: what is corrected while a save is
   * running waits until it can.
   */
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

const pause = 1000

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
  /** Drafts that were saved since then. */
  let stored: Sent<Draft>[] = []
  /** Drafts that the server may hold, or parts of them: the response was lost, or one of several requests was refused. */
  let lost: Sent<Draft>[] = []
  /** The response of a draft that was sent once, until `done` has succeeded. */
  let answer: { saved: Saved } | undefined
  /** Whether `find` has yet to tell what has become of the latest draft. */
  let isUnknown = false
  /** Whether something may have been saved that the page doesn't show yet. */
  let isPageLate = false

  /** Shows the merged record in the form. */
  function show(merged: Draft) {
    const { draft } = editor
    for (const name of Object.keys({ ...draft, ...merged }) as (keyof Draft)[]) {
      if (!(name in merged)) delete draft[name]
      else if (toRaw(draft[name]) !== toRaw(merged[name])) draft[name] = merged[name]
    }
  }

  /** Puts the user's changes on the record as it is stored now. */
  async function update() {
    if (!reread) return
    const current = await reread().catch((error: unknown) => {
      if (!isGoneFor(error)) throw error
      return undefined
    })
    if (!current) throw refused(404, 'deleted_meanwhile')

    const [known, own, now] = [{ read, sent: [...lost, ...stored] }, toRaw(editor.draft), snapshotOf(current)]
    const conflicts: Conflict[] = []
    const merged = merge(known, own, now, { together, tell: conflict => conflicts.push(conflict) })
    const theirs = conflicts.length ? merge(known, own, now, { together, givesWay: true }) : now
    ;[read, stored] = [snapshotOf(current), []]
    show(merged)
    if (!conflicts.length) return

    const fields = new Set(conflicts.map(({ fields }) => fields[0] as keyof Draft & string))
    if (together?.some(name => fields.has(name))) together.forEach(name => fields.add(name))
    const swap = () => fields.forEach(name => ([editor.draft[name], theirs[name]] = [theirs[name], editor.draft[name]]))
    throw new ServerError(409, clashRefusal(conflicts, swap))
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
    for (const { record: sent } of [...lost].reverse()) {
      const saved = await ask(sent)
      if (saved === undefined) continue
      isUnknown = false
      // To send the latest changes too would save it twice.
      if (!isSame(sent, editor.draft)) throw refused(409, 'saved_before_change')
      return { saved }
    }
    isUnknown = false
    return undefined
  }

  /** The draft to be sent; `find` has been asked for it before. */
  async function nextDraft() {
    const earlier = lost.find(({ record: sent }) => isSame(sent, editor.draft))
    if (earlier) return earlier.record
    const next = snapshotOf(editor.draft)
    await ask(next).catch(notSent)
    return next
  }

  /** Waits until the user has paused, so that no half of a word is saved. False if he has closed a form that can't be sent. */
  async function untilPaused(isValid: () => boolean | undefined) {
    for (let seen: Draft | undefined; !seen || !isSame(seen, editor.draft) || !isValid();) {
      if (isValid() === undefined) return false
      seen = snapshotOf(editor.draft)
      await new Promise(resolve => setTimeout(resolve, pause))
    }
    return true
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
        ;[stored, lost] = [[version], []]
        if (isSentOnce || isSame(sent, editor.draft)) return { saved }
        isPageLate = true
        if (!(await untilPaused(isValid)) || isSame(sent, editor.draft)) return { saved }
      } catch (error) {
        if (isInDoubt(error) && wasOffline) notSent(error)
        const isLost = isInDoubt(error)
        if ((isLost || !isSentOnce) && !lost.some(({ record: earlier }) => earlier === sent)) lost.push(version)
        if (!isLost) throw error
        isPageLate = true
        isUnknown = canFind
        const isUntouched = isSame(sent, editor.draft)
        // What matters is the lost response, not that looking for it has failed too.
        const orLost = (failure: unknown) => {
          throw isInDoubt(failure) ? error : failure
        }
        const found = await findLost().catch(orLost)
        if (found) return found
        if (isSentOnce || isRepeated) throw error
        await update().catch(orLost)
        if (!isSame(read, editor.draft)) throw error
        // It was saved: send it again for the response.
        if (isUntouched) lost = []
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
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t(text) }
      } finally {
        Object.assign(editor, { saving: false, isInDoubt: isUnknown || answer !== undefined })
        if (isPageLate) refreshAll()
        isPageLate = false
      }
    },
  })
  return editor
}
