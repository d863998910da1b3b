import { useRoute, useRouter } from 'vue-router'

/**
 * Writes into the address of a page what is looked at there. Past the router, for which this would be a page change:
 * that closes the dialog in which the user is writing.
 */
export function useAddressMemory() {
  const router = useRouter()
  // The route goes on to the next page, whose address has to stay as it is.
  const { path } = useRoute()
  return function remember(query: Record<string, string>) {
    const { history } = router.options
    if (history.location.split('?')[0] === path) history.replace(router.resolve({ path, query }).fullPath)
  }
}
