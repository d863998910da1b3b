import type { ContentStore } from './contentUpdates'
import { App } from '@capacitor/app'
import { WebView } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { fetchWithTimeout } from '../fetchWithTimeout'
import { toBase64 } from './files'

// On iOS, Capacitor's web view loads updated content only from this folder.
const snapshots = { directory: Directory.LibraryNoCloud, path: 'ionic_built_snapshots' }

const within = (...parts: string[]) => ({ directory: snapshots.directory, path: [snapshots.path, ...parts].join('/') })

/** Stores updates of the content as snapshots. The running content is read through the app's local web server. */
export const contentStore: ContentStore = {
  async appBuild() {
    const { build } = await App.getInfo()
    return Number.parseInt(build, 10)
  },

  async readInstalled(file) {
    const response = await fetch(file).catch(() => undefined)
    return response?.ok ? response.arrayBuffer() : undefined
  },

  async download(address) {
    const response = await fetchWithTimeout(address, { cache: 'no-cache', redirect: 'error' })
    if (!response.ok) throw new Error(`HTTP ${response.status}`)
    return response.arrayBuffer()
  },

  async startSnapshot() {
    const { path } = await WebView.getServerBasePath()
    // The folder doesn't exist before the first update.
    const { files } = await Filesystem.readdir(snapshots).catch(() => ({ files: [] }))
    const unused = files.filter(({ name }) => !path.split('/').includes(name))
    await Promise.all(unused.map(({ name }) => Filesystem.rmdir({ ...within(name), recursive: true })))
    return String(Date.now())
  },

  async write(snapshot, file, data) {
    await Filesystem.writeFile({ ...within(snapshot, file), data: await toBase64(new Blob([data])), recursive: true })
  },

  async show(snapshot) {
    const { uri } = await Filesystem.getUri(within(snapshot))
    // Sent together, since the first call reloads the page.
    await Promise.all([WebView.setServerBasePath({ path: decodeURIComponent(new URL(uri).pathname) }), WebView.persistServerBasePath()])
  },
}
