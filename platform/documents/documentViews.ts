import type { Document, DocumentVersion } from '../../app/modules/dctx/records.ts'
import type { DocumentRecord, DocumentVersionRecord, Records, Sent } from '../records.ts'
import { languages } from '../organisation/views.ts'

type Known = Pick<Records, 'documentVersions' | 'documentFiles' | 'documentTags' | 'items' | 'skus' | 'users'>

/** Converts documents to the JSON that the program reads. Hidden versions are left out for readers. */
export function documentViews({ documentVersions, documentFiles, documentTags, items, skus, users }: Known) {
  const version = ({ files, ...rest }: DocumentVersionRecord, defaultVersion: boolean): Sent<DocumentVersion> => ({
    ...rest,
    defaultVersion,
    files: files.flatMap(({ id, languageIds }) => {
      const file = documentFiles.find(id)
      return file
        ? {
            id,
            fileName: file.name,
            fileDimension: file.data.length,
            languages: languages.filter(language => languageIds.includes(language.id)),
          }
        : []
    }),
  })

  return function view(document: DocumentRecord, forReader = false): Sent<Document> {
    const { id, name, hidden, versionIds, defaultVersionId } = document
    const versions = versionIds
      .map(documentVersions.get)
      .filter(entry => !(forReader && entry.hidden))
      .map(entry => version(entry, entry.id === defaultVersionId))
    return {
      id,
      name,
      hidden,
      versions,
      defaultVersion: versions.find(entry => entry.defaultVersion) ?? null,
      tags: document.tagIds.flatMap(tag => documentTags.find(tag) ?? []).map(({ id, description }) => ({ id, description })),
      items: document.itemIds.flatMap(item => items.find(item) ?? []).map(({ id, name }) => ({ id, name })),
      skus: document.skuIds.flatMap(sku => skus.find(sku) ?? []).map(({ id, code, description }) => ({ id, code, description })),
      users: document.userIds.flatMap(user => users.find(user) ?? []).map(({ id, firstName, surname }) => ({ id, firstName, surname })),
    }
  }
}
