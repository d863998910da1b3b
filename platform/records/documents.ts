export interface DocumentVersionRecord {
  id: number
  versionName: string
  expirationTime: number | null
  hidden: boolean
  files: { id: number, languageIds: string[] }[]
}

export interface DocumentRecord {
  id: number
  groupId: number
  /** The module in which it is kept: documents of productions belong to production. */
  moduleCode: 'DCTX' | 'PRD'
  /** The order or template that it is attached to, or the part of one: no two of them have the same identifier. */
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
