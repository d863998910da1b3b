import type { Rolldown } from 'vite'

type Graph = Rolldown.ChunkingContext

/** Dynamically imported modules that depend on this one. */
function lazyImportersOf(id: string, graph: Graph) {
  const users = new Set([id])
  for (const user of users) for (const importer of graph.getModuleInfo(user)?.importers ?? []) users.add(importer)
  return [...users].filter(user => graph.getModuleInfo(user)?.dynamicImporters.length)
}

const isPage = (part: string) => part.endsWith('Page.vue')

/** Components that modules provide for pages of others (see `module.ts`) share a chunk, since they are shown together. */
const featureOf = (part: string, graph: Graph) =>
  !isPage(part) && graph.getModuleInfo(part)?.dynamicImporters.some(table => table.endsWith('/module.ts'))
    ? 'offers'
    : /\/app\/(?:modules\/)?(\w+)\//.exec(part)?.[1]

/** Name of the chunk for a module; null for libraries that no view depends on, which get their own one. */
export function chunkNameOf(id: string, graph: Graph) {
  const parts = lazyImportersOf(id, graph)
  const isOfTexts = parts.length > 1 && parts.some(part => /\/texts\.\w+\.ts$/.test(part))
  if (isOfTexts || parts.some(part => part.endsWith('Shell.vue'))) return 'frame'
  const views = parts.filter(part => part.endsWith('.vue'))
  const [feature, another] = new Set(views.map(view => featureOf(view, graph)))
  if (!feature) return null
  // Separate chunks for large parts that only some pages use, so that they aren't loaded with the common widgets.
  const [, owner] =
    /\/app\/(?:modules\/|components\/(?=charts\/)|items\/(?=trees\/)|(?=calls\/|requests\/|statistics\/))(\w+)\//.exec(id) ?? []
  if (owner && another) return `${owner}-shared`
  if (views.some(isPage)) return another ? 'widgets' : feature
  return another ? 'dialogs' : `${feature}-dialogs`
}

/**
 * Groups the code into chunks so that each page needs only a few of them: the login screen; code for all signed-in users;
 * widgets shared by several features; code that a module shares with others; and for each feature its pages, and
 * separately its dialogs.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  // Dependencies are assigned to chunks by the same rules, not added to the chunk that imports them.
  includeDependenciesRecursively: false,
  groups: [
    { name: 'start', tags: ['$initial'], priority: 1 },
    { name: chunkNameOf, debugName: 'chunks' },
  ],
}
