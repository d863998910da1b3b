export interface DocumentVersionRecord {
  id: number
  versionName: string
  expirationTime: number | null
  hidden: boolean
  files: { id: number; languageIds: string[] }[]
}

export interface DocumentRecord {
  id: number
  groupId: number
  /** DCTX for the document module; PRD for documents attached to orders and their templates. */
  moduleCode: 'DCTX' | 'PRD'
  /** The id of the order, order template, part or stage that it is attached to. These ids don't overlap. */
  ownerId: number | null
  name: Record<string, string>
  tagIds: number[]
  itemIds: number[]
  skuIds: number[]
  /** Who may read it. */
  userIds: number[]
  hidden: boolean
  /** In the order in which they are shown. */
  versionIds: number[]
  defaultVersionId: number | null
}
