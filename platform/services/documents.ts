/*
 * Serves a group's documents with their versions, readers, tags and files. Managers reach the
 * documents of their group, while other callers get what the predicate from readableBy lets
 * through. Routes that change a document named in the path first pass managed, which checks the
 * right and then finds the document; those on one of its versions go on through versionAt,
 * otherThanDefault or versionIn. Uploading a file is a step of its own that hands back an id, and
 * the file opens to readers once a visible version of a readable document lists it.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { documentForms, isDefaultVersion } from '../documents/documentForms.ts'
import { documentViews } from '../documents/documentViews.ts'
import { productionRights } from '../production/productionRights.ts'
import type { DocumentRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing } from '../core/refusal.ts'
import { isAdmin, mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'

const { DCTX_CONSUMER, DCTX_MANAGER } = userTypes
/**
 * Counted in bytes and inclusive: 10 × 1024 × 1024 = 10,485,760 bytes still pass, one more is
 * refused.
 */
const largest = 10_485_760

const emptyFile: Message = { en: 'The file is empty.', it: 'Il file è vuoto.' }
const largeFile: Message = { en: 'The file is too large.', it: 'Il file è troppo grande.' }

/** The document module: documents with their versions, files and readers. */
export const documents: Service = ({ at, records, now }) => {
  const { get, post, put, delete: remove } = at('vorkanta-dctx')
  const { documents, documentVersions, documentFiles, documentTags, productions, users } = records
  const rights = productionRights(records)
  const view = documentViews(records)
  const forms = documentForms(records)

  const isManager = (caller: Caller) => mayActAs(caller, DCTX_MANAGER)

  /** Documents are readable for the users in their list; those attached to an order also for everybody who leads it or works on it. */
  function readableBy(call: Call) {
    // What depends on the caller is worked out once here; the returned predicate can then run over
    // many documents.
    const { user } = call.caller
    const isSeen = rights.seenBy(call)
    // An owner id may name a production, its order or one of its stages. With a production 7 of
    // order 3 and stages 11 and 12, the owner ids 7, 3, 11 and 12 all lead to it.
    const isAtHand = (ownerId: number) =>
      productions
        .where(({ id, orderId, stages }) => [id, orderId, ...stages.map(stage => stage.id)].includes(ownerId))
        .some(run => isSeen(rights.placeOf(run)) || rights.worksOn(call.caller, run.stages))
    // Hidden beats both ways of access. Being in the list counts only together with the consumer
    // role, and a document without an owner skips the search through the productions.
    return ({ hidden, userIds, ownerId }: DocumentRecord) =>
      !hidden && ((user.roles.includes(DCTX_CONSUMER) && userIds.includes(user.id)) || (ownerId !== null && isAtHand(ownerId)))
  }

  function documentAt(call: Call<'id'>) {
    const document = ownRecord(call.caller, documents, call.params.id)
    // An unreadable document is answered like a missing one, so the reply doesn't tell the caller
    // that it exists.
    return isManager(call.caller) || readableBy(call)(document) ? document : refuseAsMissing()
  }
  const answer = (call: Call<'id'>, document = documentAt(call)) => view(document, !isManager(call.caller))

  /** Looks up a document to change it, which only managers may. */
  function managed(call: Call<'id'>) {
    // The right is checked before the lookup, so other callers get the same refusal whether or not
    // the id exists.
    requireRight(isManager(call.caller))
    return documentAt(call)
  }
  function versionIn(document: DocumentRecord, id: string) {
    const version = documentVersions.get(id)
    // The lookup by id finds versions of any document, so this check is what ties the version to
    // the document in the path. Without it, a manager could change a foreign version through a
    // document of their own.
    return document.versionIds.includes(version.id) ? version : refuseAsMissing()
  }
  function versionAt(call: Call<'id' | 'versionId'>) {
    const document = managed(call)
    return { document, version: versionIn(document, call.params.versionId) }
  }
  function otherThanDefault(call: Call<'id' | 'versionId'>) {
    const found = versionAt(call)
    // The default version can't be hidden or removed through the routes that use this; another one
    // has to become the default first.
    if (found.document.defaultVersionId === found.version.id) refuse(400, 121, isDefaultVersion)
    return found
  }

  const isExpired = ({ defaultVersionId }: DocumentRecord) => {
    // Only the default version counts. A missing version or one without an expiration time is
    // never expired, and the comparison is strict: an expiration time of 1000 is not yet expired
    // at 1000, but is at 1001.
    const { expirationTime } = documentVersions.find(defaultVersionId) ?? {}
    return Boolean(expirationTime && expirationTime < now())
  }

  get('documents', call => {
    const { caller, query } = call
    const asked = query.texts('roleCode')
    // Admins always get the full list. A manager gets it when no role is asked for or the manager
    // role is among those asked; asking only for the consumer role shows them the list as a reader
    // has it.
    const asManager = isAdmin(caller) || (isManager(caller) && (!asked.length || asked.includes(DCTX_MANAGER)))
    const isReadable = readableBy(call)
    const seen = documents.where(document => document.groupId === caller.group.id && (asManager || isReadable(document)))
    // Gives descriptions, not ids, so the tag filter compares with descriptions too. Ids whose tag
    // no longer exists are dropped.
    const tagsOf = ({ tagIds }: DocumentRecord) => tagIds.flatMap(id => documentTags.find(id)?.description ?? [])
    return pageOf(
      seen,
      query,
      {
        search: document => [...Object.values(document.name), ...tagsOf(document)],
        // Sorts by the name in the user's language, else by the first name there is: a document
        // named only in Italian sorts by that name for an English user.
        sort: ({ name }) => name[caller.user.languageId] ?? Object.values(name)[0] ?? '',
        filters: {
          tag: tagsOf,
          itemId: ({ itemIds }) => itemIds,
          skuId: ({ skuIds }) => skuIds,
          moduleCode: ({ moduleCode }) => moduleCode,
          expired: isExpired,
        },
      },
      document => view(document, !asManager),
    )
  })
  get('documents/:id', call => answer(call))
  post('documents', ({ caller, body }) => {
    requireRight(isManager(caller))
    return view(forms.readDocument(caller, body)())
  })
  put('documents/:id', call => {
    managed(call)
    return view(forms.readDocument(call.caller, call.body)())
  })
  remove('documents/:id', call => documents.remove(managed(call)))

  for (const [action, hidden] of [
    ['hide', true],
    ['makeVisible', false],
  ] as const) {
    put(`documents/:id/${action}`, call => view(Object.assign(managed(call), { hidden })))
    // Hiding goes through otherThanDefault, showing through versionAt, since making the default
    // version visible can do no harm.
    put(
      `documents/:id/versions/:versionId/${action}`,
      call => void Object.assign((hidden ? otherThanDefault : versionAt)(call).version, { hidden }),
    )
  }

  const readersOf = (caller: Caller) => users.where(user => user.groupId === caller.group.id && user.roles.includes(DCTX_CONSUMER))
  get('documents/:id/assignableUsers', call => {
    managed(call)
    return {
      results: readersOf(call.caller).map(({ id, vrkId, firstName, surname, imageId }) => ({ id, vrkId, firstName, surname, imageId })),
    }
  })
  put('documents/:id/users', call => {
    const chosen = call.body.records('users').map(user => user.number('id'))
    // The sent list replaces the former one, and ids that aren't among the group's readers are
    // dropped silently. With readers 4, 7 and 9, sending 9, 9 and 5 stores just 9; an empty list
    // takes everybody off.
    return view(
      Object.assign(managed(call), {
        userIds: readersOf(call.caller)
          .map(({ id }) => id)
          .filter(id => chosen.includes(id)),
      }),
    )
  })

  post('documents/:id/versions', call => {
    const document = managed(call)
    const { id } = forms.saveVersion(call.caller, document, call.body)
    return view(document).versions.find(version => version.id === id)
  })
  put('documents/:id/versions/:versionId', call => {
    const { document, version } = versionAt(call)
    forms.saveVersion(call.caller, document, call.body)
    return view(document).versions.find(({ id }) => id === version.id)
  })
  remove('documents/:id/versions/:versionId', call => {
    const { document, version } = otherThanDefault(call)
    // The id has to leave the list along with the record, because the file route looks up the
    // versions listed here.
    document.versionIds = document.versionIds.filter(id => id !== version.id)
    documentVersions.remove(version)
  })
  put('documents/:id/defaultVersionSet', call => {
    const document = managed(call)
    const version = versionIn(document, call.body.text('defaultVersionId'))
    // A version that becomes the default is made visible, which keeps the rule that
    // otherThanDefault guards from the other side.
    version.hidden = false
    document.defaultVersionId = version.id
  })

  get('tags', ({ caller, query }) =>
    pageOf(
      documentTags.where(tag => tag.groupId === caller.group.id),
      query,
      {
        search: tag => [tag.description],
        sort: tag => tag.description,
      },
      ({ id, description }) => ({ id, description }),
    ),
  )

  post('documents/upload', ({ caller, files: [file] }) => {
    requireRight(isManager(caller))
    // Covers a request without a file as well as a file of zero bytes.
    if (!file?.data.length) return refuse(400, 122, emptyFile)
    if (file.data.length > largest) refuse(400, 123, largeFile)
    // The group comes after the spread, so it is the caller's whatever the file carries.
    const { id, name, data } = documentFiles.add({ ...file, type: file.type || 'application/octet-stream', groupId: caller.group.id })
    return { id, name, size: data.length }
  })
  get('documents/:id/file', call => {
    const file = ownRecord(call.caller, documentFiles, call.params.id)
    const isReadable = readableBy(call)
    const isShownIn = (versionId: number) => {
      const { hidden, files } = documentVersions.get(versionId)
      return !hidden && files.some(({ id }) => id === file.id)
    }
    // Any visible version will do, not just the default one. A file that no version lists yet is
    // therefore open to managers only.
    const mayRead = isManager(call.caller) || documents.first(document => document.versionIds.some(isShownIn) && isReadable(document))
    return mayRead ? { ...file, isAttachment: true } : refuseAsMissing()
  })
}
