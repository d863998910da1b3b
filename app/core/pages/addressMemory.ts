import { useRoute, useRouter } from 'vue-router'

/**
 * Returns a function that stores view state, such as a selection, in the query of the page's URL. It uses the history directly,
 * because a navigation by the router would close open dialogs.
 */
export function useAddressMemory() {
  const router = useRouter()
  // Read only once: the reactive route changes with the next page, whose URL must not be overwritten.
  const { path } = useRoute()
  return function remember(query: Record<string, string>) {
    const { history } = router.options
    if (history.location.split('?')[0] === path) history.replace(router.resolve({ path, query }).fullPath)
  }
}
