import { picture } from './portraits.ts'

const steel = '#8fa3ad'
const brand = '#00546a'

/** Simple SVG drawings of products. */
const drawings = {
  bar: `<g fill="${steel}"><path d="M40 70L140 30L160 50L60 90Z"/><path d="M40 110L140 70L160 90L60 130Z" opacity=".8"/><path d="M40 150L140 110L160 130L60 170Z" opacity=".6"/></g>`,
  sheet: `<g fill="${steel}"><path d="M30 130L110 90L170 120L90 160Z"/><path d="M30 105L110 65L170 95L90 135Z" opacity=".8"/><path d="M30 80L110 40L170 70L90 110Z" opacity=".6"/></g>`,
  ring: `<circle cx="100" cy="100" r="58" fill="none" stroke="${steel}" stroke-width="24"/><circle cx="100" cy="100" r="58" fill="none" stroke="#fff" stroke-width="4" stroke-dasharray="8 22"/>`,
  bolt: `<path d="M72 32H128L142 56L128 80H72L58 56Z" fill="${brand}"/><path d="M86 80H114V168H86Z" fill="${steel}"/><path d="M86 96L114 104M86 112L114 120M86 128L114 136M86 144L114 152" stroke="#fff" stroke-width="4"/>`,
  can: `<rect x="56" y="56" width="88" height="112" rx="8" fill="${brand}"/><rect x="64" y="38" width="72" height="18" fill="${steel}"/><rect x="56" y="92" width="88" height="40" fill="#fff" opacity=".85"/>`,
  box: `<path d="M100 36L166 66V136L100 168L34 136V66Z" fill="#c9a26b"/><path d="M34 66L100 98L166 66M100 98V168" fill="none" stroke="#8a6a3c" stroke-width="5"/>`,
  motor: `<rect x="36" y="64" width="104" height="76" rx="10" fill="${brand}"/><path d="M56 64V140M76 64V140M96 64V140M116 64V140" stroke="#fff" stroke-width="4" opacity=".6"/><path d="M140 94H172V110H140Z" fill="${steel}"/><path d="M48 140H72V154H48ZM104 140H128V154H104Z" fill="${steel}"/>`,
  pump: `<circle cx="88" cy="108" r="46" fill="${brand}"/><path d="M88 62H150V88H120Z" fill="${brand}"/><circle cx="88" cy="108" r="20" fill="#fff"/><path d="M144 54H158V96H144ZM50 154H126V168H50Z" fill="${steel}"/>`,
  valve: `<path d="M40 84L100 112L40 140ZM160 84L100 112L160 140Z" fill="${brand}"/><path d="M94 56H106V112H94Z" fill="${steel}"/><rect x="64" y="40" width="72" height="16" rx="8" fill="${steel}"/>`,
}
export type Drawing = keyof typeof drawings

export const productPictures = Object.entries(drawings).map(([name, drawing]) =>
  ({ name: name as Drawing, data: picture(`<rect width="200" height="200" fill="#eef3f5"/>${drawing}`) }))
