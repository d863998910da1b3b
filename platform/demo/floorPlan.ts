/** A machine on the floor plan. It is drawn above the point `x`, `y` (in pixels), and its sensor values are placed below. */
export interface Place {
  name: string
  x: number
  y: number
  /** Names of the sensor properties shown on the map. */
  shows: string[]
}

const width = 1600
const height = 1000

const machine = ({ name, x, y }: Place) => `<g transform="translate(${x} ${y - 130})">
<rect x="-110" width="220" height="120" rx="6" fill="#c6d3d9" stroke="#8ea1a9" stroke-width="3"/><rect x="-90" y="18" width="110" height="60" rx="4" fill="#eef3f5"/>
<circle cx="66" cy="48" r="24" fill="#8ea1a9"/><text y="108" font-size="20" text-anchor="middle" fill="#17303a">${name}</text></g>`

/** The floor plan of a hall as SVG: the image of a telemetry map. */
export const floorPlan = {
  draw: (places: Place[]) => Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="sans-serif">
<rect width="${width}" height="${height}" fill="#e4eaed"/><rect x="40" y="40" width="1520" height="920" fill="#f8fafb" stroke="#4f656d" stroke-width="14"/>
<path d="M40 540H1560" stroke="#ffd54f" stroke-width="90" opacity=".35"/><path d="M40 495H1560M40 585H1560" stroke="#e0a800" stroke-width="4" stroke-dasharray="24 12"/>
<path d="M700 33H900M700 967H900M33 500V580" stroke="#f8fafb" stroke-width="16"/>${places.map(machine).join('')}</svg>`),

  /** Converts pixels to the coordinates of markers: from the centre up and to the right, with 8 units to a pixel. */
  positionOf: (x: number, y: number) => ({ lat: (height / 2 - y) * 8, lng: (x - width / 2) * 8 }),
}
