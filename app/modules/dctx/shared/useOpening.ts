/*
 * Opens a document's file and keeps a loading flag meanwhile. A failure goes to `reported`, and
 * the flag is reset after success and failure alike.
 */
import type { DocumentFile } from '../records'
import { shallowReactive } from 'vue'
import { reported } from '@/core/server/server'
import { openFilePreview } from '../DocumentsService'

/** Opens files; `isOn` while one is loading. */
export function useOpening() {
  const opening = shallowReactive({
    isOn: false,
    async open(file: DocumentFile) {
      opening.isOn = true
      await openFilePreview(file)
        .catch(reported)
        .finally(() => (opening.isOn = false))
    },
  })
  return opening
}
