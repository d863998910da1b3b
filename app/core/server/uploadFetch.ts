export interface Upload {
  /** Told the share that has left, from 0 to 1. */
  onProgress: (share: number) => void
  /** Calls it off. */
  signal: AbortSignal
}

/** Sends a form as `fetch` would, and tells on the way how far it is. */
export function uploadFetch(address: string, { method, headers, body }: RequestInit, { onProgress, signal }: Upload): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method!, address)
    new Headers(headers).forEach((value, name) => request.setRequestHeader(name, value))
    request.upload.onprogress = ({ loaded, total }) => onProgress(total ? loaded / total : 0)
    request.onload = () => resolve(new Response(request.responseText || null, { status: request.status }))
    request.onerror = request.onabort = () => reject(new TypeError('The upload was cut off'))
    signal.addEventListener('abort', () => request.abort())
    request.send(body as FormData)
  })
}
