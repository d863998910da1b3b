import { createServer } from 'vite'
import { accounts } from '../platform/demo/accounts.ts'
import { startPlatform } from '../platform/server.ts'

/** The program reloads with every change of its sources, and talks to a stand-in of its own. */
const platform = await startPlatform()
const port = Number(process.env.PORT ?? 8080)
const server = await createServer({
  // Two of them at once don't disturb each other.
  cacheDir: `node_modules/.vite/${port}`,
  server: {
    host: process.env.HOST ?? '127.0.0.1',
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
server.printUrls()
console.table(accounts)
