import { Directory, Filesystem } from '@capacitor/filesystem'

export function toBase64(content: Blob) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).replace(/^.*,/, ''))
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(content)
  })
}

export async function saveDocument(path: string, content: Blob) {
  await Filesystem.writeFile({ directory: Directory.Documents, path, data: await toBase64(content), recursive: true })
}
