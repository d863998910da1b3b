import type { Fields } from '../core/fields.ts'
import { filled } from '../core/forms.ts'
import type { DocumentRecord, DocumentVersionRecord, Records } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import { ownRecord } from '../core/rights.ts'
import type { Caller } from '../core/sessions.ts'
import { tagOf } from '../organisation/tags.ts'
import { languages } from '../organisation/views.ts'

export const isDefaultVersion: Message = {
  en: 'This is the default version. Make another one the default first.',
  it: 'Questa è la versione predefinita. Prima impostane un’altra come predefinita.',
}

/** Reads, validates and stores the documents in request bodies. */
export function documentForms(records: Records) {
  const { documents, documentVersions, documentFiles, documentTags, items, skus } = records

  /** The files of a version, which must have been uploaded before and so have ids. */
  function filesIn(caller: Caller, body: Fields) {
    const files = body.records('files')
    if (!files.length || !files.every(file => file.text('id'))) refuseForm({ files: [requiredField] })
    return files.map(file => ({
      id: ownRecord(caller, documentFiles, file.raw('id')).id,
      languageIds: file
        .records('languages')
        .map(language => language.text('id'))
        .filter(id => languages.some(language => language.id === id)),
    }))
  }

  function readVersion(caller: Caller, document: Pick<DocumentRecord, 'versionIds'>, body: Fields, usualName = '') {
    const isDefault = body.flag('defaultVersion') ?? false
    const id = body.number('id')
    if (id !== null && !document.versionIds.includes(id)) refuseAsMissing()
    return {
      id,
      isDefault,
      fields: {
        versionName: body.text('versionName').trim() || usualName || filled(body, 'versionName', 'version_name'),
        expirationTime: body.number('expirationTime'),
        hidden: !isDefault && (body.flag('hidden') ?? false),
        files: filesIn(caller, body),
      },
    }
  }
  const storeVersion = ({ id, fields }: ReturnType<typeof readVersion>): DocumentVersionRecord =>
    id === null ? documentVersions.add(fields) : Object.assign(documentVersions.get(id), fields)

  /** Saves a single version of a stored document. */
  function saveVersion(caller: Caller, document: DocumentRecord, body: Fields) {
    const read = readVersion(caller, document, body)
    if (read.id === document.defaultVersionId && body.flag('defaultVersion') === false) refuse(400, 121, isDefaultVersion)
    const version = storeVersion(read)
    if (!document.versionIds.includes(version.id)) document.versionIds.unshift(version.id)
    if (read.isDefault) document.defaultVersionId = version.id
    return version
  }

  function namesIn(body: Fields) {
    const names = languages
      .filter(({ id }) => body.record('name').has(id))
      .map(({ id }) => [id, body.record('name').text(id).trim()] as const)
    if (!names.length || names.some(([, name]) => !name)) refuseForm({ name: [requiredField] })
    return Object.fromEntries(names)
  }

  /** Validates a document, and returns a function that stores it. */
  function readDocument(
    caller: Caller,
    body: Fields,
    place: Partial<Pick<DocumentRecord, 'moduleCode' | 'ownerId'>> = {},
  ): () => DocumentRecord {
    const id = body.number('id')
    const present = id === null ? undefined : ownRecord(caller, documents, id)
    const versions = body.records('versions')
    if (!versions.length) refuseForm({ versions: [requiredField] })
    const idsOf = (field: string) => body.records(field).flatMap(entry => entry.number('id') ?? [])
    const saved = {
      name: namesIn(body),
      hidden: body.flag('hidden') ?? false,
      tagIds: [...new Set(body.records('tags').map(tag => tagOf(documentTags, caller.group.id, filled(tag, 'description', 'tags')).id))],
      itemIds: idsOf('items').map(item => ownRecord(caller, items, item).id),
      skuIds: idsOf('skus').map(sku => ownRecord(caller, skus, sku).id),
    }
    const read = versions.map(version => readVersion(caller, present ?? { versionIds: [] }, version, place.ownerId ? '1' : ''))
    return () => {
      const stored = read.map(version => ({ isDefault: version.isDefault, id: storeVersion(version).id }))
      const versionIds = stored.map(({ id }) => id)
      const defaultVersionId = stored.find(({ isDefault }) => isDefault)?.id ?? null
      return present
        ? Object.assign(present, saved, { versionIds, defaultVersionId })
        : documents.add({ ...saved, ...place, groupId: caller.group.id, versionIds, defaultVersionId })
    }
  }

  return { saveVersion, readDocument }
}
