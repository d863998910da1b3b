/** In milliseconds; long enough for a slow connection. */
const idleTimeout = 60_000

/** `fetch` with an idle timeout: aborts when no data arrives for a while. The whole response may take longer. */
export async function fetchWithTimeout(address: string, request: RequestInit): Promise<Response> {
  const connection = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopTimer = () => clearTimeout(timer)
  const restartTimer = () => {
    stopTimer()
    timer = setTimeout(() => connection.abort(), idleTimeout)
  }

  restartTimer()
  const response = await fetch(address, { ...request, signal: connection.signal }).finally(stopTimer)
  if (!response.body) return response
  const body = response.body.getReader()
  const parts: Uint8Array<ArrayBuffer>[] = []
  try {
    while (true) {
      restartTimer()
      const { value } = await body.read()
      if (!value) break
      parts.push(value)
    }
  } finally {
    stopTimer()
  }
  return new Response(parts.length === 1 ? parts[0] : await new Blob(parts).arrayBuffer(), response)
}
