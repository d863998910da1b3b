import { isRefusal, reported, ServerError } from '../server/server'
import { snapshotOf } from './draft'
import { isSame, merge, type Sent } from './merge'

const retryDelay = 10_000

/**
 * A record that is saved without a dialog. What isn't saved yet stays pending until the server has it, and is part of what `load`
 * gives. One save runs at a time, on top of what was changed in other windows. It is repeated until there is a response; a refusal is
 * told once, and the next save tries again. `read` gives nothing while no record is stored.
 */
export function autosaved<Value extends object>(read: () => Promise<Value | undefined>, write: (record: Value) => Promise<unknown>) {
  /** The user's changes lie between these two. */
  let base: Value | undefined
  let pending: Value | undefined
  /** Versions whose response was lost. */
  let sent: Sent<Value>[] = []
  let written = 0
  let isSaving = false
  let timer: ReturnType<typeof setTimeout> | undefined

  const withPending = (stored: Value) => (pending && base ? merge({ read: base, sent }, pending, stored) : stored)

  async function load(): Promise<Value | undefined> {
    const before = written
    const stored = await read()
    // The answer may lack what was saved meanwhile.
    if (before !== written) return load()
    if (!stored) return pending
    const current = withPending(stored)
    if (pending) pending = current
    base = stored
    return current
  }

  async function saveOnce() {
    const stored = await read()
    const [from, draft] = [base, pending!]
    const record = stored ? withPending(stored) : draft
    if (!stored || !isSame(record, stored)) {
      sent.push({ record, from: stored ?? record })
      await write(snapshotOf(record))
      written++
    }
    sent = []
    // Unless it was loaded or changed again meanwhile.
    if (base === from) base = draft
    if (pending === draft) pending = undefined
  }

  async function saveAll() {
    if (isSaving) return
    clearTimeout(timer)
    isSaving = true
    try {
      while (pending) await saveOnce()
    } catch (error) {
      if (error instanceof ServerError && !isRefusal(error)) timer = setTimeout(() => void saveAll(), retryDelay)
      else reported(error)
    } finally {
      isSaving = false
    }
  }

  /** Saves a changed version. `from` is the one that it was made from, if that wasn't loaded here. */
  function save(changed: Value, from = base) {
    pending = snapshotOf(changed)
    base = from ?? pending
    return saveAll()
  }

  return { load, save }
}
