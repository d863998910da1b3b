/** The parameters of a portrait. Portraits and logos are drawn as SVG, so that no image files are needed. */
export interface Face {
  hair: keyof typeof hairStyles
  colour?: string
  skin?: string
  beard?: boolean
  glasses?: boolean
}

const hairStyles = {
  bald: { back: '', front: '' },
  short: { back: '', front: '<path d="M60 92C52 38 148 38 140 92C137 74 130 66 118 64C104 68 82 68 74 66C66 72 63 80 60 92Z"/>' },
  parted: { back: '', front: '<path d="M61 94C50 36 150 30 140 94C136 76 126 68 112 56C102 68 74 70 61 94Z"/>' },
  curls: {
    back: '',
    front: [[66, 74], [76, 58], [92, 49], [109, 49], [125, 58], [134, 74]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="14"/>`).join(''),
  },
  long: {
    back: '<path d="M56 90C50 30 150 30 144 90C146 124 150 146 142 158H58C50 146 54 124 56 90Z"/>',
    front: '<path d="M61 98C54 40 146 36 139 98C136 78 124 70 110 56C100 70 72 72 61 98Z"/>',
  },
  bob: {
    back: '<path d="M56 88C50 30 150 30 144 88L146 128C128 134 72 134 54 128Z"/>',
    front: '<path d="M62 92C58 44 142 44 138 92C134 74 128 70 100 70S66 74 62 92Z"/>',
  },
  bun: {
    back: '<circle cx="100" cy="42" r="17"/>',
    front: '<path d="M61 92C54 40 146 40 139 92C134 74 120 64 100 62S66 74 61 92Z"/>',
  },
  scarf: {
    back: '<path d="M52 92C46 24 154 24 148 92C150 130 160 150 150 168H50C40 150 50 130 52 92Z"/>',
    front: '<path fill-rule="evenodd" d="M54 92C48 30 152 30 146 92C146 124 126 144 100 144S54 124 54 92ZM68 94C68 118 82 132 100 132S132 118 132 94C132 70 120 60 100 60S68 70 68 94Z"/>',
  },
}

const grounds = ['#d7e8ee', '#f3e3d0', '#dcebdc', '#e8e0ef', '#f5dfdc', '#e3e7ea']
const shirts = ['#00546a', '#3a7d8c', '#c96f3b', '#5a6f86', '#7a5c8e', '#4f7f52', '#b04a4a', '#34495e']

const ink = '#3a2a24'
const stroke = (colour: string, width: number) =>
  `fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"`

export const picture = (content: string) => Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" width="400" height="400">${content}</svg>`)

export function portrait({ hair, colour = '#4a3226', skin = '#eec3a0', beard, glasses }: Face, index: number) {
  const { back, front } = hairStyles[hair]
  return picture([
    `<rect width="200" height="200" fill="${grounds[index % grounds.length]}"/>`,
    `<g fill="${colour}">${back}</g>`,
    `<path d="M24 200C26 164 58 150 100 150S174 164 176 200Z" fill="${shirts[index * 3 % shirts.length]}"/>`,
    `<path d="M84 118H116V150C112 164 88 164 84 150Z" fill="${skin}"/><path d="M84 130C94 140 106 140 116 130V138C106 148 94 148 84 138Z" opacity=".12"/>`,
    hair === 'scarf' ? '' : `<circle cx="62" cy="96" r="8" fill="${skin}"/><circle cx="138" cy="96" r="8" fill="${skin}"/>`,
    `<path d="M63 86C63 52 137 52 137 86C137 118 122 137 100 137S63 118 63 86Z" fill="${skin}"/>`,
    beard ? `<path d="M63 90C64 112 74 118 84 112Q100 104 116 112C126 118 136 112 137 90C138 124 122 142 100 142S62 124 63 90Z" fill="${colour}"/>` : '',
    `<g fill="${colour}">${front}</g>`,
    `<circle cx="86" cy="92" r="3.4" fill="${ink}"/><circle cx="114" cy="92" r="3.4" fill="${ink}"/>`,
    `<path d="M79 82Q86 78 92 82M108 82Q114 78 121 82" ${stroke(ink, 2.5)}/>`,
    `<path d="M89 114Q100 122 111 114" ${stroke(beard ? '#f7d9c4' : ink, 3)}/>`,
    glasses ? `<path d="M74 86H96V100H74ZM104 86H126V100H104ZM96 91H104" ${stroke(ink, 2.5)}/>` : '',
  ].join(''))
}

const marks = [
  '<circle cx="100" cy="84" r="42"/><circle cx="100" cy="84" r="20" fill="#fff"/><path d="M94 20H106V60H94ZM94 108H106V148H94ZM36 78H76V90H36ZM124 78H164V90H124Z"/>',
  '<path d="M100 26L160 136H40Z"/><path d="M100 74L126 122H74Z" fill="#fff"/>',
  '<path d="M40 130C40 60 70 30 160 30C160 100 130 130 40 130Z"/><path d="M40 136L120 66" stroke="#fff" stroke-width="7"/>',
  '<path d="M46 34H92V80H46ZM108 34H154V80H108ZM46 96H92V142H46Z"/><circle cx="131" cy="119" r="23"/>',
  '<path d="M100 24L152 54V114L100 144L48 114V54Z"/><path d="M100 54L126 69V99L100 114L74 99V69Z" fill="#fff"/>',
]

export const logo = (name: string, index: number) => picture(
  `<rect width="200" height="200" fill="#fff"/><g fill="${shirts[index % shirts.length]}">${marks[index % marks.length]}
  <text x="100" y="180" text-anchor="middle" font-family="system-ui, sans-serif" font-weight="700" font-size="22">${name.split(' ').at(-1)}</text></g>`)
