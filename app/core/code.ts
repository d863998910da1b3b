import { t } from './texts/translationsService'
import { showToast } from './toasts/toasts'

/** Styles that were lost on the way, which the build's own loader asks for only once. */
const lostStyles = new Set<HTMLLinkElement>()

addEventListener('error', ({ target }) => {
  if (target instanceof HTMLLinkElement && target.rel === 'stylesheet') lostStyles.add(target)
}, true)

function fetchAgain(lost: HTMLLinkElement) {
  lostStyles.delete(lost)
  const link = lost.cloneNode() as HTMLLinkElement
  const settled = new Promise(resolve => link.onload = link.onerror = resolve)
  lost.replaceWith(link)
  return settled
}

/** Loads a part of the program when it is first used. */
export async function loadCode<Code>(load: () => Promise<Code>): Promise<Code> {
  await Promise.all([...lostStyles].map(fetchAgain))
  return load()
}

/** Lost on the way, or replaced by a newer program since this one was opened. */
export const tellLostCode = () => showToast('error', t(navigator.onLine ? 'part_not_loaded' : 'part_needs_connection'))
