/** A picture, a document or any other file. */
export interface FileRecord {
  id: number
  /** Nothing for a picture, which everybody who is signed in may see. */
  groupId: number | null
  name: string
  type: string
  data: Buffer
}
