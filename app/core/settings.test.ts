import { expect, it, vi } from 'vitest'
import { contentPolicy } from './server/contentPolicy'
import { appConfig, readSettings, SettingsError } from './settings'

const addresses = {
  serverPath: 'https://server.example',
  signalingPath: 'https://server.example:3185',
  mqttPath: 'wss://server.example:8880',
  pdfViewerUrl: 'https://server.example/vorkanta-app/#/pdf-viewer',
}
const answer = (body: string, status = 200) => vi.stubGlobal('fetch', () => Promise.resolve(new Response(body, { status })))

it.each([
  ['no file', '', 404, 'HTTP 404'],
  ['half a file', '{"serverPath":', 200, 'JSON'],
  ['no address of the server', JSON.stringify({ ...addresses, serverPath: undefined }), 200, 'serverPath'],
  ['a flag written as text', JSON.stringify({ ...addresses, isDemo: 'yes' }), 200, 'isDemo'],
])('names what is wrong: %s', async (_, body, status, fault) => {
  answer(body, status)
  const failure: unknown = await readSettings().catch((error: unknown) => error)
  expect(failure).toBeInstanceOf(SettingsError)
  expect((failure as SettingsError).faults).toEqual([fault])
})

it("takes the installation's settings over its own, and writes the content policy from them", async () => {
  const turnServer = { host: 'turn:relay.example:3478', password: 'x' }
  answer(JSON.stringify({ ...addresses, serverPath: `${addresses.serverPath}/`, turnServer, isDemo: false }))
  await readSettings()
  expect(appConfig).toMatchObject({ ...addresses, turnServer: { ...turnServer, username: 'vorkanta' }, isDemo: false, version: 'v1' })

  const policy = contentPolicy(appConfig)
  expect(policy).toContain(`script-src 'self' 'wasm-unsafe-eval';`)
  expect(policy).toContain('wss://server.example:3185 wss://server.example:8880')
  expect(policy).toContain(`img-src 'self' https://server.example data: blob:`)
  const withEngine = contentPolicy({ ...appConfig, ARenabled: true, arWallScriptSrc: 'https://engine.example/scan.js' })
  expect(withEngine).toContain(`script-src 'self' 'wasm-unsafe-eval' https://engine.example https://*.engine.example 'unsafe-eval';`)
})
