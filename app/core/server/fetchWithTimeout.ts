/** Long enough for a slow line, short enough that nobody waits for an answer that won't come. */
const patience = 60_000

/** Gives up when nothing has come for a while; an answer that keeps coming may take as long as it needs. */
export async function fetchWithTimeout(address: string, request: RequestInit): Promise<Response> {
  const connection = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  const wait = () => {
    stop()
    timer = setTimeout(() => connection.abort(), patience)
  }

  wait()
  const response = await fetch(address, { ...request, signal: connection.signal }).finally(stop)
  if (!response.body) return response
  const body = response.body.getReader()
  const parts: Uint8Array<ArrayBuffer>[] = []
  try {
    while (true) {
      wait()
      const { value } = await body.read()
      if (!value) break
      parts.push(value)
    }
  }
  finally {
    stop()
  }
  return new Response(parts.length === 1 ? parts[0] : await new Blob(parts).arrayBuffer(), response)
}
