// What runs in the page that is visited: each function stands alone there.

/** Whether something still loads; pictures wait for the splash to lift. */
export const loads = () =>
  [...document.querySelectorAll('.splash, .q-skeleton, .q-spinner, [aria-busy=true], [role=progressbar]:not([aria-valuenow])')].some(
    element => element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
  )

export function look() {
  const textsOf = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)]
      .filter(element => element.checkVisibility())
      .map(element => element.innerText.trim())
      .filter(Boolean)
  const whole = [...textsOf('header h1'), ...textsOf('main')].join('\n')
  return {
    address: location.hash.slice(1),
    /** Without what the time changes: numbers, and all that a timer says. */
    text: textsOf('[role=timer]')
      .reduce((text, timer) => text.replace(timer, ''), whole)
      .replace(/\d+(?:[.,]\d+)*/g, '#'),
    isBlank: !textsOf('main').length,
    /** What the user is told of failures and waits. */
    told: textsOf('[role=alert], [role=status]'),
    links: [...document.querySelectorAll('a[href^="#/"]')].map(link => link.getAttribute('href')!.slice(1)),
    isPwned: 'pwned' in window || document.querySelector('img[src="x"]') !== null,
    /** Simple markup, which only a message of the server may hold. */
    isBold: [...document.querySelectorAll('b, strong')].some(element => element.textContent === 'x'),
  }
}

/** What is wrong with texts and layout; `data` is all that the server has sent. */
export function flaws(data: string) {
  const found = new Set<string>()

  const check = (text: string) => {
    for (const [word] of text.matchAll(/\b(?:undefined|null|NaN)\b|\[object /g)) found.add(`reads ${word}`)
    for (const [word] of text.matchAll(/(?<![/\w])[a-z]+(?:_[a-z0-9]+)+\b/gi)) if (!data.includes(word)) found.add(`reads ${word}`)
  }
  for (const name of ['aria-label', 'title', 'placeholder', 'alt']) {
    for (const element of document.querySelectorAll(`[${name}]`)) check(element.getAttribute(name)!)
  }

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    const owner = node.parentElement!
    if (!node.nodeValue?.trim() || !owner.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue
    range.selectNodeContents(node)
    const text = range.getBoundingClientRect()
    if (text.right <= 0 || text.left >= innerWidth || !text.width) continue
    check(node.nodeValue)

    let block = owner
    while (/inline$|contents/.test(getComputedStyle(block).display)) block = block.parentElement!
    const room = block.getBoundingClientRect()
    const isSpilt =
      room.width > 2 && getComputedStyle(block).overflowX === 'visible' && (text.right > room.right + 2 || text.left < room.left - 2)

    let isSeen = true
    for (let frame: HTMLElement | null = owner; frame; frame = frame.parentElement) {
      const { position, display, overflowX, overflowY, textOverflow, webkitLineClamp } = getComputedStyle(frame)
      const box = frame.getBoundingClientRect()
      if (overflowX !== 'visible' && display !== 'inline') {
        // Hidden for the eye, or folded away.
        if (
          box.width <= 2
          || box.height <= 2
          || text.bottom <= box.top
          || text.top >= box.bottom
          || text.right <= box.left
          || text.left >= box.right
        ) {
          isSeen = false
          break
        }
        const isWider = text.right > box.right + 1.5 || text.left < box.left - 1.5
        const isHigher = text.bottom > box.bottom + 4 || text.top < box.top - 4
        const isCut =
          (isWider && !/auto|scroll/.test(overflowX) && textOverflow !== 'ellipsis')
          || (isHigher && !/auto|scroll/.test(overflowY) && webkitLineClamp === 'none')
        if (isCut) found.add(`cuts "${node.nodeValue.trim().slice(0, 50)}"`)
        if (isWider || isHigher) break
      }
      if (position === 'fixed') break
    }
    if (isSeen && isSpilt) found.add(`spills "${node.nodeValue.trim().slice(0, 50)}"`)
    // A word on two lines has too little room.
    if (isSeen && range.getClientRects().length > 1) {
      for (const { 0: word, index } of node.nodeValue.matchAll(/(?<!\S)\p{L}{2,20}(?!\S)/gu)) {
        range.setStart(node, index)
        range.setEnd(node, index + word.length)
        if (new Set([...range.getClientRects()].map(line => Math.round(line.top))).size > 1) found.add(`breaks "${word}"`)
      }
    }
  }

  const pen = document.createElement('canvas').getContext('2d')!
  for (const field of document.querySelectorAll<HTMLInputElement>('input:placeholder-shown')) {
    const { font, textOverflow, paddingLeft, paddingRight } = getComputedStyle(field)
    pen.font = font
    const room = field.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight)
    if (room > 2 && textOverflow !== 'ellipsis' && pen.measureText(field.placeholder).width > room + 1)
      found.add(`cuts "${field.placeholder}"`)
  }

  // Tabs have arrows for that.
  for (const element of document.querySelectorAll<HTMLElement>(':not(.q-tabs__content)')) {
    const scrolls = element === document.documentElement || /auto|scroll/.test(getComputedStyle(element).overflowX)
    if (scrolls && element.clientWidth > 2 && element.scrollWidth > element.clientWidth + 1)
      found.add(`scrolls sideways: ${element.localName} ${element.className}`.trim())
  }
  return [...found]
}

export const closeMessages = () => document.querySelectorAll<HTMLElement>('[role=status] button').forEach(button => button.click())

/** How many menus and dialogs lie over the page. */
export const layers = () =>
  [...document.querySelectorAll('[role=dialog], [role=menu], [role=listbox], .q-menu')].filter(layer => layer.checkVisibility()).length

/** Names one control of each kind in the topmost menu or dialog, or else in the page; presses the given one. */
export function controls({ place, pressed }: { place: string; pressed?: string }) {
  const top = [...document.querySelectorAll('[role=dialog], [role=menu], [role=listbox], .q-menu')]
    .filter(layer => layer.checkVisibility())
    .at(-1)
  const found = new Map<string, HTMLElement>()
  for (const element of top ? [top] : document.querySelectorAll(place)) {
    for (const control of element.querySelectorAll<HTMLElement>(
      'button, [role=button], [role=menuitem], [role=combobox], [role=tab], .q-item--clickable',
    )) {
      // What stands in every row names its row behind a colon.
      const name = (control.getAttribute('aria-label') ?? control.textContent)
        .replace(/: .*/s, '')
        .replace(/\d+/g, '#')
        .replace(/\s+/g, ' ')
        .trim()
      const isUsable =
        control.checkVisibility() && !control.matches(':disabled, .disabled, [aria-disabled=true], [type=submit], [role=option], a[href]')
      if (isUsable && !found.has(name)) found.set(name, control)
    }
  }
  if (pressed !== undefined) found.get(pressed)?.click()
  return [...found.keys()]
}
