import { createServer } from 'vite'
import { startPlatform } from '../platform/server.ts'
import { findPort, host } from './address.ts'
import { welcome } from './welcome.ts'

/** The program reloads with every change of its sources, and talks to a stand-in of its own. */
const port = await findPort()
const platform = await startPlatform({ speed: 1 })
const server = await createServer({
  // Two of them at once don't disturb each other.
  cacheDir: `node_modules/.vite/${port}`,
  server: {
    host,
    port,
    // One address for both, as in an installation.
    proxy: {
      '/settings.json': { target: platform.address, rewrite: path => `/vorkanta-app${path}` },
      '^/(?:vorkanta|q6e)-': platform.address,
      '^/(?:mqtt|socket\\.io)': { target: platform.address, ws: true },
    },
  },
})
await server.listen()
welcome(port)
