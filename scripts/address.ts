import { once } from 'node:events'
import { createServer, isIPv6 } from 'node:net'
import { networkInterfaces } from 'node:os'

const usualPort = 8080

/** Other machines reach the program only when asked for. */
export const host = process.env.HOST || '127.0.0.1'

/** Why nobody can listen there, if so. */
async function obstacleAt(port: number) {
  const probe = createServer()
  try {
    await once(probe.listen(port, host), 'listening')
  } catch (error) {
    return (error as NodeJS.ErrnoException).code
  } finally {
    probe.close()
  }
}

/** The port in `PORT`, or else the first free one; the program ends when there is none. */
export async function findPort() {
  const { PORT } = process.env
  let port = Number(PORT || usualPort)
  let obstacle = await obstacleAt(port)
  while (!PORT && obstacle === 'EADDRINUSE') obstacle = await obstacleAt((port += 1))
  if (!obstacle) return port

  console.error(
    obstacle === 'EADDRINUSE'
      ? `Port ${PORT} is taken by another program. Choose another one, or leave PORT out.`
      : `The program can't be offered at ${host}, port ${PORT || port}. Check HOST and PORT.`,
  )
  return process.exit(1)
}

/** How a browser reaches the program, from other machines too when they may. */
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
