/*
 * Brings the app's web content up to date in three steps: configure stores two addresses, fetch
 * fills a new snapshot with a complete release, and install switches to it. The steps share
 * variables of the closure, so configure has to come before fetch, and install finds nothing until
 * a fetch has returned 'downloaded'. Expected outcomes are returned as strings, whereas a wrong
 * address, malformed JSON or a hash that doesn't match rejects. Files and downloads go through the
 * given store.
 */
import type { ContentUpdates } from './updateCheck'

/** File operations for updating the content. */
export interface ContentStore {
  appBuild: () => Promise<number>
  /** A file of the running content. */
  readInstalled: (file: string) => Promise<ArrayBuffer | undefined>
  download: (address: string) => Promise<ArrayBuffer>
  /** Returns the name of a new snapshot, and deletes unused ones. */
  startSnapshot: () => Promise<string>
  write: (snapshot: string, file: string, data: ArrayBuffer) => Promise<void>
  /** Restarts the program with the content of this snapshot, and uses it from now on. */
  show: (snapshot: string) => Promise<void>
}

interface Descriptor {
  release: string
  content_url: string
  min_native_interface: number
}
interface ManifestEntry {
  file: string
  hash: string
}

const downloadsAtOnce = 6

export function createContentUpdates(store: ContentStore): ContentUpdates {
  let descriptorUrl = ''
  let serverPath = ''
  // Set at the very end of fetch, so that a snapshot left half filled by an error isn't offered to
  // install.
  let downloaded: string | undefined

  return {
    configure(addresses) {
      ;({ descriptorUrl, serverPath } = addresses)
      return Promise.resolve('configured')
    },

    async fetch() {
      const installed = await store.readInstalled('chcp.json')
      if (!installed) return 'noLocalDescriptor'
      requireOwnAddress(descriptorUrl, serverPath)
      const descriptor = await store.download(descriptorUrl)
      const { release, content_url, min_native_interface } = readDescriptor(descriptor)
      // Releases are only compared for equality, so a server that goes back to an earlier release
      // also causes a download.
      if (release === readDescriptor(installed).release) return 'nothingToUpdate'
      // The minimum itself is enough: if it is 12, build 12 goes on and build 11 returns
      // 'buildTooLow'.
      if ((await store.appBuild()) < min_native_interface) return 'buildTooLow'

      // This address comes from the downloaded descriptor, so it needs its own check before files
      // are loaded from it.
      requireOwnAddress(content_url, serverPath)
      const manifest = await store.download(`${content_url}/chcp.manifest`)
      const files = readManifest(manifest)
      const settings = await store.readInstalled('settings.json')
      // Checked before the snapshot is started, so that missing settings fail without leaving a
      // new one behind.
      if (!settings) throw new Error('settings.json')

      const snapshot = await store.startSnapshot()
      const storeFile = async ({ file, hash }: ManifestEntry) => {
        // Tries the installed copy first and downloads only if that is missing or has another
        // hash, so unchanged files cost no traffic. These are functions, so that the download
        // doesn't start before the loop reaches it.
        for (const read of [() => store.readInstalled(file), () => store.download(`${content_url}/${file}`)]) {
          const data = await read()
          if (data && (await hashOf(data)) === hash) return store.write(snapshot, file, data)
        }
        throw new Error(`Hash of ${file}`)
      }
      // Works in batches that each finish before the next starts: 14 files are stored as 6, 6 and
      // 2. One failing file rejects the whole fetch.
      for (let first = 0; first < files.length; first += downloadsAtOnce) {
        await Promise.all(files.slice(first, first + downloadsAtOnce).map(storeFile))
      }
      // The settings on the server may belong to another installation.
      await store.write(snapshot, 'settings.json', settings)
      await store.write(snapshot, 'chcp.manifest', manifest)
      // Stored as received, so that once this snapshot is running, the next fetch compares the
      // server's release with this one.
      await store.write(snapshot, 'chcp.json', descriptor)
      downloaded = snapshot
      return 'downloaded'
    },

    async install() {
      if (downloaded === undefined) return 'nothingToInstall'
      await store.show(downloaded)
      return 'installed'
    },
  }
}

/** Security: content is only loaded from the platform's own server, over HTTPS. */
function requireOwnAddress(address: string, serverPath: string) {
  const { protocol, href } = new URL(address)
  // Ends the prefix in exactly one slash, so that a server path ending in /app admits /app/www but
  // not /application. The slash added to the address below lets it equal the server path itself.
  const server = new URL(serverPath).href.replace(/\/*$/, '/')
  if (protocol !== 'https:' || !`${href}/`.startsWith(server)) throw new Error(`Address ${address}`)
}

const readJson = (data: ArrayBuffer) => JSON.parse(new TextDecoder().decode(data)) as unknown

function readDescriptor(data: ArrayBuffer): Descriptor {
  const { release, content_url, min_native_interface } = readJson(data) as Partial<Descriptor>
  if (typeof release !== 'string' || typeof content_url !== 'string' || typeof min_native_interface !== 'number')
    throw new Error('chcp.json')
  return { release, content_url, min_native_interface }
}

function readManifest(data: ArrayBuffer): ManifestEntry[] {
  const entries = readJson(data)
  if (!Array.isArray(entries) || !entries.every(isSafeEntry)) throw new Error('chcp.manifest')
  return entries
}

/** Security: prevents path traversal, both on the phone and in URLs. */
function isSafeEntry(entry: Partial<ManifestEntry> | null): entry is ManifestEntry {
  return (
    typeof entry?.file === 'string'
    && typeof entry.hash === 'string'
    && entry.file.split('/').every(part => !['', '.', '..'].includes(part) && !/[\\%:?#]/.test(part))
  )
}

async function hashOf(data: ArrayBuffer) {
  const digest = await crypto.subtle.digest('SHA-256', data)
  // Gives lower-case hex with two digits per byte, so 10 becomes '0a'. The comparison is exact, so
  // the manifest needs the same form.
  return Array.from(new Uint8Array(digest), byte => byte.toString(16).padStart(2, '0')).join('')
}
