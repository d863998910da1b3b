/*
 * Saves a document in the phone's documents folder, with its content as base64 and its name
 * reduced to a single path part.
 */
import { Directory, Filesystem } from '@capacitor/filesystem'

export function toBase64(content: Blob) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    // The result is a data URL such as 'data:text/html;base64,aGVsbG8='. Base64 has no commas, so
    // cutting through the last one leaves just the data.
    reader.onload = () => resolve((reader.result as string).replace(/^.*,/, ''))
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(content)
  })
}

/** Security: file names come from other users, so this prevents path traversal. */
const plainName = (name: string) => name.replace(/[/\\]/g, '_').replace(/^\.+/, '') || '_'

export async function saveDocument(name: string, content: Blob) {
  await Filesystem.writeFile({ directory: Directory.Documents, path: plainName(name), data: await toBase64(content), recursive: true })
}
