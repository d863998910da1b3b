import type { IconDefinition } from '@fortawesome/free-solid-svg-icons'

const paths = new Map<string, string>()

/** Single drawings on a board of 24 by 24. */
export function addPaths(icons: Record<string, string>) {
  for (const [name, path] of Object.entries(icons)) paths.set(name, `${path}|0 0 24 24`)
}

/** Makes icons known by the names that pages and menus use, such as `fa-user`. */
export function addIcons(icons: Record<string, IconDefinition>) {
  for (const [name, { icon: [width, height, , , path] }] of Object.entries(icons)) {
    paths.set(name, `${[path].flat().join('&&')}|0 0 ${width} ${height}`)
  }
}

function find(name: string) {
  const icon = paths.get(name)
  if (!icon && /^\w[\w-]*$/.test(name)) report(name)
  return icon
}

/** Tells the screen framework how to draw an icon. */
export function iconMapFn(name: string) {
  const icon = find(name)
  return icon ? { icon } : undefined
}

/** For whoever draws so many that the framework's own icon weighs. */
export function drawingOf(name: string) {
  const [shapes = '', board = '0 0 24 24'] = find(name)?.split('|') ?? []
  return { board, shapes: shapes.split('&&') }
}

const missing = new Set<string>()

/** Where it should be, its bare name is drawn. */
function report(name: string) {
  if (missing.has(name)) return
  missing.add(name)
  console.error('No icon named', name)
}
