export interface Upload {
  /** Receives the uploaded fraction, from 0 to 1. */
  onProgress: (share: number) => void
  /** Cancels the upload. */
  signal: AbortSignal
}

/** Sends a form like `fetch`, but with upload progress, for which it uses XMLHttpRequest. */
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
