import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** What keeps somebody from reading or using the screen, each with the elements at fault. */
export async function obstacles(page: Page) {
  // Else the tooltip of what happens to be below it stands outside the page.
  await page.mouse.move(0, 0)
  await page.evaluate(axe.source)
  return page.evaluate(async () => {
    const found: Record<string, Element[]> = {}
    const { violations } = await (globalThis as unknown as { axe: typeof axe }).axe.run()
    for (const { id, nodes } of violations) found[id] = nodes.flatMap(({ target }) => document.querySelector(String(target)) ?? [])
    // A row of a tree holds more than its name.
    const mismatch = 'label-content-name-mismatch'
    found[mismatch] = found[mismatch]?.filter(element => element.role !== 'treeitem') ?? []

    const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]
    const isSeen = (element: Element) => element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    const nameOf = (element: Element) => element.getAttribute('aria-label') ?? element.textContent.trim()

    // A name that no screen reader comes to: on something hidden from it, or without a role.
    found['silent-name'] = all('[aria-hidden=true][aria-label], :is(div, span, i, p)[aria-label]:not([role])')
    // Those of a dialog would be taken for the page's.
    found['landmark-in-dialog'] = all('[role=dialog] :is(header, footer):not([role])').filter(
      element => !element.parentElement?.closest('article, aside, main, nav, section'),
    )
    found['focus-on-nothing'] = all('div[tabindex="0"]:not([role])')

    const top = all('[role=dialog]').at(-1) ?? document.querySelector('main') ?? document.body
    const controls = [...top.querySelectorAll('a[href], button, [role=button]')].filter(isSeen)
    // What moves through a list stands above and below it, and what the tab key passes by belongs to its row of a tree.
    const named = controls.filter(
      control => nameOf(control) && !control.closest('nav, [role=search]') && !control.matches('[tabindex="-1"]'),
    )
    found['same-name'] = named.filter((control, index) => named.findIndex(other => nameOf(other) === nameOf(control)) < index)

    // A label is touched as well as its box, a field with all that it holds, and the link of a card anywhere on it.
    const touched = (element: Element) =>
      element.closest(element.matches('.opener') ? '.opens' : 'label, .q-radio, .q-checkbox, .q-toggle') ?? element
    found['small-target'] = matchMedia('(pointer: coarse)').matches
      ? [...controls, ...all('input:not([type=file]), [role=checkbox], [role=radio], [role=switch], [role=tab]')]
          .filter(element => isSeen(element) && !element.closest('.q-field__native, .q-field__control-container'))
          .filter(element => {
            const { width, height } = touched(element).getBoundingClientRect()
            return Math.min(width, height) < 43.5
          })
      : []

    return Object.entries(found)
      .filter(([, elements]) => elements.length)
      .map(([id, elements]) => `${id}, ${elements.length} times, first: ${elements[0]!.outerHTML.slice(0, 300)}`)
  })
}
