import type { IconDefinition } from '@fortawesome/free-solid-svg-icons'

const paths = new Map<string, string>()

/** Registers icons given as one SVG path with a view box of 24 by 24. */
export function addPaths(icons: Record<string, string>) {
  for (const [name, path] of Object.entries(icons)) paths.set(name, `${path}|0 0 24 24`)
}

/** Registers icons under the names that pages and menus use, such as `fa-user`. */
export function addIcons(icons: Record<string, IconDefinition>) {
  for (const [
    name,
    {
      icon: [width, height, , , path],
    },
  ] of Object.entries(icons)) {
    paths.set(name, `${[path].flat().join('&&')}|0 0 ${width} ${height}`)
  }
}

function find(name: string) {
  const icon = paths.get(name)
  if (!icon && /^\w[\w-]*$/.test(name)) logMissing(name)
  return icon
}

/** Icon mapping for Quasar: returns the SVG of an icon name. */
export function iconMapFn(name: string) {
  const icon = find(name)
  return icon ? { icon } : undefined
}

/** View box and SVG paths of an icon, for rendering it without `q-icon`. */
export function drawingOf(name: string) {
  const [shapes = '', board = '0 0 24 24'] = find(name)?.split('|') ?? []
  return { board, shapes: shapes.split('&&') }
}

const missing = new Set<string>()

/** Logs a missing icon once; Quasar shows its name as text instead. */
function logMissing(name: string) {
  if (missing.has(name)) return
  missing.add(name)
  console.error('No icon named', name)
}
