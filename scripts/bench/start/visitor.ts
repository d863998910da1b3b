import { accounts } from '../../../platform/demo/accounts.ts'
import { password } from '../../../platform/demo/organisation.ts'

/** Local storage entry of a signed-in user; default: an administrator. */
export async function storedSession(address: string, username = accounts[0]!.email) {
  const answer = await fetch(`${address}/q6e-auth-web/v1/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username, password }),
  })
  return { name: 'vorkanta-logged-user', value: await answer.text() }
}

/** Runs in the page: sets a mark when the first row can be clicked, so when nothing covers it. */
export function markUsable() {
  const look = () => {
    const row = document.querySelector('article')
    const { x, y, width, height } = row?.getBoundingClientRect() ?? new DOMRect()
    if (row?.contains(document.elementFromPoint(x + width / 2, y + height / 2))) performance.mark('usable')
    else requestAnimationFrame(look)
  }
  requestAnimationFrame(look)
}
