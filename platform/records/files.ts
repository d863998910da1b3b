/** A picture, a document or any other file. */
export interface FileRecord {
  id: number
  /** Whose it is until a record shows it. */
  groupId: number
  name: string
  type: string
  data: Buffer
}
