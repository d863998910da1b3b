/** A picture, a document or any other file. */
export interface FileRecord {
  id: number
  /** Of whoever has brought it. */
  groupId: number
  name: string
  type: string
  data: Buffer
}
