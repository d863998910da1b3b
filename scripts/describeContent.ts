import { createHash } from 'node:crypto'
import { cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import capacitor from '../capacitor.config.json' with { type: 'json' }

const isCompressed = (file: string) => /\.(br|gz)$/.test(file)
/** Files that aren't part of an update: settings, the description itself, and compressed copies for web servers. */
const isOwn = (file: string) => ['settings.json', 'chcp.json', 'chcp.manifest'].includes(file) || isCompressed(file)

/** Writes the description of a build (version and file hashes) that the phone app uses to find updates. */
export function describeContent(dist: string, { serverPath }: { serverPath: string }, now = new Date()) {
  const files = readdirSync(dist, { recursive: true, withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry => relative(dist, join(entry.parentPath, entry.name)).replaceAll(sep, '/'))
    .filter(file => !isOwn(file))
    .sort()
  const manifest = files.map(file => ({
    file,
    hash: createHash('sha256')
      .update(readFileSync(join(dist, file)))
      .digest('hex'),
  }))
  const descriptor = {
    name: 'Vorkanta Demo',
    ios_identifier: process.env.IOS_IDENTIFIER ?? capacitor.appId,
    android_identifier: process.env.ANDROID_IDENTIFIER ?? capacitor.appId,
    content_url: `${serverPath}/vorkanta-app`,
    min_native_interface: 10304,
    release: now.toISOString().slice(0, 19).replace(/[-:]/g, '.').replace('T', '-'),
  }
  writeFileSync(join(dist, 'chcp.manifest'), JSON.stringify(manifest, null, 2))
  writeFileSync(join(dist, 'chcp.json'), JSON.stringify(descriptor, null, 2))
}

/** Copies a build for the phone app, without compressed files, since Android's build tool refuses them beside the originals. */
export function copyForPhone(dist: string, phone: string) {
  rmSync(phone, { recursive: true, force: true })
  cpSync(dist, phone, { recursive: true, filter: file => !isCompressed(file) })
}

if (import.meta.main) {
  describeContent('dist', JSON.parse(readFileSync('dist/settings.json', 'utf8')) as { serverPath: string })
  copyForPhone('dist', capacitor.webDir)
}
