/*
 * Checks the path and the base64 data that saveDocument hands to the mocked file system plugin,
 * for ordinary names and for names that contain separators or leading dots.
 */
import { expect, it, vi } from 'vitest'
import { saveDocument } from './files'

/**
 * Hoisted, because vi.mock is moved above the imports and its factory needs this function.
 */
const writeFile = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/filesystem', () => ({ Directory: { Documents: 'DOCUMENTS' }, Filesystem: { writeFile } }))

it.each([
  ['Turning plan v2.1.html', 'Turning plan v2.1.html'],
  ['../Download/evil.html', '_Download_evil.html'],
  ['/sdcard/evil.html', '_sdcard_evil.html'],
  ['..\\evil.html', '_evil.html'],
  ['..', '_'],
])('saves %s among the documents as %s', async (name, path) => {
  await saveDocument(name, new Blob(['hello']))
  expect(writeFile).toHaveBeenLastCalledWith(expect.objectContaining({ directory: 'DOCUMENTS', path, data: 'aGVsbG8=' }))
})
