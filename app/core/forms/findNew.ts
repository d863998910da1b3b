import { serverNow } from '../dates/serverTime'
import { holds } from './merge'

/** A search starts a little before the first try, since two clocks never agree. */
const margin = 60_000

/** For `own`: reads each added record by its id, where a list tells too little of it. */
export const byReading =
  <Id, Saved>(read: (id: Id) => Promise<Saved>) =>
  async (added: readonly { id: Id }[], sent: unknown) =>
    (await Promise.all(added.map(({ id }) => read(id)))).find(record => holds(record, sent))

/**
 * Makes the `find` of an editor for new records, which must not be created twice. A record is one's own if it wasn't there
 * before the first try, and holds all that was sent.
 *
 * - `similar` gives all stored records that may be it, in the form's shape, so it has to ask narrowly. It gets a time shortly
 *   before the first try, and mustn't filter by a status, since the record may have moved on.
 * - `sent` gives what of the draft they hold; by default all of it.
 * - `own` picks the result among the added records; by default the first that holds all that was sent.
 */
export function findNew<Draft extends object, Found extends { id?: unknown }, Saved = Found, Content = Draft>(
  similar: (draft: Draft, since: number) => Promise<readonly Found[]>,
  sent: (draft: Draft) => Content = draft => draft as unknown as Content,
  own: (added: Found[], sent: Content) => Saved | undefined | Promise<Saved | undefined> = (added, content) =>
    added.find(record => holds(record, content)) as Saved | undefined,
) {
  /** Ids of the records that were there before a draft was sent. */
  const older = new WeakMap<Draft, Set<unknown>>()
  let since: number | undefined

  return async (draft: Draft): Promise<Saved | undefined> => {
    since ??= serverNow().getTime() - margin
    const found = await similar(draft, since)
    const known = older.get(draft)
    if (!known) older.set(draft, new Set(found.map(({ id }) => id)))
    const added = known ? found.filter(({ id }) => !known.has(id)) : []
    return added.length ? own(added, sent(draft)) : undefined
  }
}
