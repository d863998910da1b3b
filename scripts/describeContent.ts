import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import capacitor from '../capacitor.config.json' with { type: 'json' }

/** These differ between a phone's copy and the hosted one, or only serve the hosted one. */
const isOwn = (file: string) => ['settings.json', 'chcp.json', 'chcp.manifest'].includes(file) || /\.(br|gz)$/.test(file)

/** Writes what the phone app needs to find newer content beside the hosted copy of a built program. */
export function describeContent(dist: string, { serverPath }: { serverPath: string }, now = new Date()) {
  const files = readdirSync(dist, { recursive: true, withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry => relative(dist, join(entry.parentPath, entry.name)).replaceAll(sep, '/'))
    .filter(file => !isOwn(file))
    .sort()
  const manifest = files.map(file => ({ file, hash: createHash('sha256').update(readFileSync(join(dist, file))).digest('hex') }))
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

if (import.meta.main) {
  const [, , dist = 'dist'] = process.argv
  describeContent(dist, JSON.parse(readFileSync(join(dist, 'settings.json'), 'utf8')) as { serverPath: string })
}
