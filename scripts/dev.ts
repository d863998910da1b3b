import { createServer } from 'vite'
import { startPlatform } from '../platform/server.ts'
import { findPort, host } from './address.ts'
import { welcome } from './welcome.ts'

/** Starts the development server with hot reload, together with a stand-in of the platform server. */
const port = await findPort()
const platform = await startPlatform({ speed: 1 })
const server = await createServer({
  // Separate caches, so that several can run at the same time.
  cacheDir: `node_modules/.vite/${port}`,
  server: {
    host,
    port,
    // Program and platform share an address, as in an installation.
    proxy: {
      '/settings.json': { target: platform.address, rewrite: path => `/vorkanta-app${path}` },
      '^/(?:vorkanta|q6e)-': platform.address,
      '^/(?:mqtt|socket\\.io)': { target: platform.address, ws: true },
    },
  },
})
await server.listen()
welcome(port)
