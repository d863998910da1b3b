import type { Document, DocumentDraft, VersionDraft } from '../records'
import { isEquivalent } from '@/core/forms/isEquivalent'

const fields = ['name', 'hidden', 'tags', 'items', 'skus'] as const
type Versions = readonly VersionDraft[]

const defaultIn = (versions: Versions) => versions.find(version => version.defaultVersion)
/** Which one is the default is a matter of the document. */
const isSame = (one: VersionDraft | undefined, other: VersionDraft | undefined) =>
  isEquivalent(one && { ...one, defaultVersion: undefined }, other && { ...other, defaultVersion: undefined })

/**
 * Brings what others have saved since `before` into a draft; what was changed here stays.
 * Answers with the fields that both have changed.
 */
export function joinChanges(draft: DocumentDraft, before: Document, now: Document): string[] {
  const both = new Set<string>()
  for (const field of fields) {
    if (isEquivalent(before[field], now[field])) continue
    if (isEquivalent(draft[field], before[field])) Object.assign(draft, { [field]: now[field] })
    else if (!isEquivalent(draft[field], now[field])) both.add(field)
  }

  const sameIn = (versions: Versions, { id }: Pick<VersionDraft, 'id'>) => versions.find(version => version.id === id)
  const ownDefault = defaultIn(draft.versions)
  const isDefaultKept = ownDefault?.id === defaultIn(before.versions)?.id

  const kept = draft.versions.flatMap((version): Versions => {
    const [old, saved] = [sameIn(before.versions, version), sameIn(now.versions, version)]
    if (!version.id || isSame(old, saved)) return [version]
    if (isSame(version, old)) return saved ? [saved] : []
    both.add('versions')
    // What was deleted meanwhile and is still wanted here is stored anew.
    if (!saved) delete version.id
    return [version]
  })
  draft.versions = [...now.versions.filter(version => !sameIn(before.versions, version)), ...kept]

  const chosen = isDefaultKept ? sameIn(draft.versions, defaultIn(now.versions) ?? {}) : ownDefault
  for (const version of draft.versions) version.defaultVersion = version === chosen
  return [...both]
}
