import type { AppletDraft } from '../AppletService'
import type { Applet } from '../records'
import type { TextKey } from '@/core/texts/translationsService'
import { changedByBoth } from '@/core/forms/changedByBoth'
import { draftOf } from '@/core/forms/draft'
import { isEquivalent } from '@/core/forms/isEquivalent'

interface Part {
  label: TextKey
  fields: ('name' | 'objectId' | 'objectName' | 'trigger' | 'actions')[]
}
const name: Part = { label: 'name', fields: ['name'] }
const parts: Part[] = [name, { label: 'rct_triggers', fields: ['trigger'] }, { label: 'action', fields: ['actions'] }]
/** With another item, everything else is about that. */
const movedParts: Part[] = [name, { label: 'item', fields: ['objectId', 'objectName', 'trigger', 'actions'] }]

/**
 * Several people may change a rule. Each part of it stays as one of them wrote it, since a mix of both would be a rule that
 * nobody wanted; where both have changed the same, the second is told before his own takes its place.
 */
export function joinApplets(shown: AppletDraft) {
  /** What the user has seen, been told of or sent himself. */
  const known = [shown]

  return (draft: AppletDraft, now: Applet): AppletDraft => {
    const isMoved = [draft, now].some(({ objectId }) => objectId !== shown.objectId)
    const joined: AppletDraft = { ...now }
    const both: TextKey[] = []
    for (const { label, fields } of isMoved ? movedParts : parts) {
      const isSame = (one: AppletDraft, other: AppletDraft) => fields.every(field => isEquivalent(one[field], other[field]))
      if (isSame(shown, draft)) continue
      if (!isSame(draft, now) && !known.some(applet => isSame(applet, now))) both.push(label)
      Object.assign(joined, Object.fromEntries(fields.map(field => [field, draft[field]])))
    }
    known.push(now, draftOf(draft))
    if (both.length) throw changedByBoth(both)
    return joined
  }
}
