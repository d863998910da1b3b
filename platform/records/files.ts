/** A picture, a document or any other file. */
export interface FileRecord {
  id: number
  /** The group of the user who uploaded it. */
  groupId: number
  name: string
  type: string
  data: Buffer
}
