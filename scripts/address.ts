import { once } from 'node:events'
import { createServer, isIPv6 } from 'node:net'
import { networkInterfaces } from 'node:os'

const defaultPort = 8080

/** By default, the program can't be reached from other machines. */
export const host = process.env.HOST || '127.0.0.1'

/** Error code if the port can't be used. */
async function portErrorAt(port: number) {
  const probe = createServer()
  try {
    await once(probe.listen(port, host), 'listening')
  } catch (error) {
    return (error as NodeJS.ErrnoException).code
  } finally {
    probe.close()
  }
}

/** The port in `PORT`, or the first free one. Exits if it can't be used. */
export async function findPort() {
  const { PORT } = process.env
  let port = Number(PORT || defaultPort)
  let portError = await portErrorAt(port)
  while (!PORT && portError === 'EADDRINUSE') portError = await portErrorAt((port += 1))
  if (!portError) return port

  console.error(
    portError === 'EADDRINUSE'
      ? `Port ${PORT} is taken by another program. Choose another one, or leave PORT out.`
      : `The program can't be offered at ${host}, port ${PORT || port}. Check HOST and PORT.`,
  )
  return process.exit(1)
}

/** URLs of the program, including those for other machines if they can reach it. */
export function addressesAt(port: number) {
  const isOpen = ['0.0.0.0', '::'].includes(host)
  const names = isOpen
    ? Object.values(networkInterfaces())
        .flatMap(entries => entries ?? [])
        .filter(({ family }) => family === 'IPv4')
        .map(({ address }) => address)
    : [host]
  return names.map(name => `http://${isIPv6(name) ? `[${name}]` : name}:${port}`)
}
