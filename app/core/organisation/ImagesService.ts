/*
 * Uploads images as form data and builds links to stored ones. Without an id, or while `getUser`
 * returns no user, the link is an empty string and no address is built.
 */
import type { ImageId } from '../ids'
import type { Image } from './records'
import { authorisedLink, getResourcePath } from '../server/restUtils'
import { given, postFor } from '../server/server'
import { getUser } from '../session/storedSession'

export function uploadImage(file: Blob): Promise<Image> {
  const form = new FormData()
  form.append('file', file)
  return postFor<Image>(getResourcePath('images/upload'), form)
}

/** URL of a stored image; `LARGE` is meant for full-screen display. */
export const getImageById = (id: ImageId | null | undefined, size?: 'LARGE') =>
  id && getUser() ? authorisedLink(getResourcePath('images/:id/file'), { id, ...given({ size }) }) : ''
