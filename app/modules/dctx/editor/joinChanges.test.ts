/*
 * Runs `joinChanges` through cases in which the same document was edited here and saved by others.
 * Each row gives what the others saved, an edit made here, the fields expected in conflict and the
 * versions expected afterwards. The test drafts `before`, edits the draft, joins in `before` with
 * the row's changes laid over it, and then checks answer, versions and name.
 */
import type { Document, DocumentDraft, DocumentVersion } from '../records'
import { expect, it } from 'vitest'
import { draftOf } from '@/core/forms/draft'
import { joinChanges } from './joinChanges'

/**
 * Version 1 is the default unless `rest` says otherwise, so a row that moves the default has to
 * override both versions.
 */
const version = (id: number, rest: Partial<DocumentVersion> = {}) => ({ id, versionName: `v${id}`, hidden: false, defaultVersion: id === 1, files: [], ...rest }) as unknown as DocumentVersion
const before = { id: 7, name: { en: 'Plan' }, hidden: false, tags: [], items: [], skus: [], users: [], versions: [version(2), version(1)] } as unknown as Document

/** The versions as their names, the default one marked. */
const versionsOf = ({ versions }: DocumentDraft) => versions.map(({ versionName, defaultVersion }) => `${versionName}${defaultVersion ? '*' : ''}`)

// In the last row version 2 is chosen here while others chose version 3. The result is `v2*`
// without a conflict, because the default flag is left out when versions are compared.
it.each<[string, Partial<Document>, (draft: DocumentDraft) => unknown, string[], string[]]>([
  ['takes what others have changed', { name: { en: 'Layout' }, versions: [version(3), version(2, { versionName: 'B' }), version(1)] }, draft => draft.hidden = true, [], ['v3', 'B', 'v1*']],
  ['keeps what was changed here, and says so', { name: { en: 'Layout' } }, draft => draft.name.en = 'Plan 2', ['name'], ['v2', 'v1*']],
  ['drops a version that others have deleted', { versions: [version(1)] }, draft => draft.hidden = true, [], ['v1*']],
  ['keeps such a version when it was changed here', { versions: [version(1)] }, draft => draft.versions[0]!.versionName = 'B', ['versions'], ['B', 'v1*']],
  ['follows another default', { versions: [version(2, { defaultVersion: true }), version(1, { defaultVersion: false })] }, draft => draft.hidden = true, [], ['v2*', 'v1']],
  ['keeps the default that was chosen here', { versions: [version(3, { defaultVersion: true }), version(2), version(1, { defaultVersion: false })] },
    draft => draft.versions.forEach((entry, index) => entry.defaultVersion = !index), [], ['v3', 'v2*', 'v1']],
])('%s', (_, changes, edit, both, versions) => {
  // The edit and `joinChanges` both write into the draft, so rows can share `before` only while
  // the draft is a copy.
  const draft = draftOf<DocumentDraft>(before)
  edit(draft)
  expect(joinChanges(draft, before, { ...before, ...changes })).toEqual(both)
  expect(versionsOf(draft)).toEqual(versions)
  expect(draft.name.en).toBe(both.includes('name') ? 'Plan 2' : (changes.name ?? before.name).en)
})
