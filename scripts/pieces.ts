import type { Rolldown } from 'vite'

type Graph = Rolldown.ChunkingContext

/** What is fetched by itself and brings this module along. */
function partsWith(id: string, graph: Graph) {
  const users = new Set([id])
  for (const user of users) for (const importer of graph.getModuleInfo(user)?.importers ?? []) users.add(importer)
  return [...users].filter(user => graph.getModuleInfo(user)?.dynamicImporters.length)
}

const isPage = (part: string) => part.endsWith('Page.vue')

/** What modules offer to the pages of others is shown there together. */
const featureOf = (part: string, graph: Graph) =>
  !isPage(part) && graph.getModuleInfo(part)?.dynamicImporters.some(table => table.endsWith('/module.ts'))
    ? 'offers'
    : /\/app\/(?:modules\/)?(\w+)\//.exec(part)?.[1]

/** A library that isn't part of any view has a piece of its own. */
export function pieceOf(id: string, graph: Graph) {
  const parts = partsWith(id, graph)
  const isOfTexts = parts.length > 1 && parts.some(part => /\/texts\.\w+\.ts$/.test(part))
  if (isOfTexts || parts.some(part => part.endsWith('Shell.vue'))) return 'frame'
  const views = parts.filter(part => part.endsWith('.vue'))
  const [feature, another] = new Set(views.map(view => featureOf(view, graph)))
  if (!feature) return null
  // What a module lends to others would weigh on every page among the widgets, as would charts, trees, calls, requests and statistics.
  const [, owner] =
    /\/app\/(?:modules\/|components\/(?=charts\/)|items\/(?=trees\/)|(?=calls\/|requests\/|statistics\/))(\w+)\//.exec(id) ?? []
  if (owner && another) return `${owner}-shared`
  if (views.some(isPage)) return another ? 'widgets' : feature
  return another ? 'dialogs' : `${feature}-dialogs`
}

/**
 * Groups the code by who needs it together, so that a page comes in few pieces, however many pages there are: the login screen;
 * what everybody needs who is signed in; what the pages of several features share; what a module lends;
 * the pages of each feature, and apart from them what they open later.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  // Each piece only needs those named before it, and so takes nothing of theirs along.
  includeDependenciesRecursively: false,
  groups: [
    { name: 'start', tags: ['$initial'], priority: 1 },
    { name: pieceOf, debugName: 'pieces' },
  ],
}
