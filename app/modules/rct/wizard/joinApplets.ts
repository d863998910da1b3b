import type { AppletDraft } from '../AppletService'
import type { Join } from '@/core/forms/ownChanges'
import { isEquivalent } from '@/core/forms/isEquivalent'

/** Fields of which none fits those that somebody else wrote beside it. */
type Part = ('name' | 'objectId' | 'objectName' | 'trigger' | 'actions')[]
const parts: Part[] = [['name'], ['trigger'], ['actions']]
/** With another item, everything else is about that. */
const movedParts: Part[] = [['name'], ['objectId', 'objectName', 'trigger', 'actions']]

/** Several people may change a rule. Each part of it stays as one of them wrote it, since a mix of both would be a rule that nobody wanted. */
export const joinApplets: Join<AppletDraft> = (shown, draft, now, tell) => {
  const isMoved = [draft, now].some(({ objectId }) => objectId !== shown.objectId)
  const joined = { ...now }
  for (const part of isMoved ? movedParts : parts) {
    const partOf = (applet: AppletDraft) => Object.fromEntries(part.map(field => [field, applet[field]]))
    const [before, own, theirs] = [shown, draft, now].map(partOf)
    if (isEquivalent(before, own)) continue
    if (!isEquivalent(before, theirs) && !isEquivalent(own, theirs)) tell?.({ fields: [part[0]!], theirs })
    Object.assign(joined, own)
  }
  return joined
}
