import { useRoute, useRouter } from 'vue-router'

/**
 * Writes into the address of a page what is looked at there. Past the router, for which this would be a page change:
 * that closes the dialog in which the user is writing.
 */
export function useAddressMemory() {
  const [route, router] = [useRoute(), useRouter()]
  return function remember(query: Record<string, string>) {
    const { history } = router.options
    // While the next page loads, the address is its own already.
    if (history.location.split('?')[0] === route.path) history.replace(router.resolve({ path: route.path, query }).fullPath)
  }
}
