import type { Marker } from '../records'
import { CRS, DivIcon, ImageOverlay, type LatLngBoundsExpression, Map as PictureMap, Marker as Pin, Control, Polyline } from 'leaflet'
import { onBeforeUnmount, onMounted, type ShallowRef, shallowReactive } from 'vue'
import { t } from '@/core/texts/translationsService'
import { spread } from './spread'

/** A marker on the map. */
export interface Placed {
  marker: Marker
  pin: Pin
  /** Its label is drawn into this. */
  box: HTMLElement
  /** Leads from a label that had to give way to where it belongs. */
  lead: Polyline
}

interface Picture {
  /** Empty when there is none to show: the markers keep their places all the same. */
  address: string
  width: number
  height: number
}

interface MapOptions {
  /** What stands over a corner of the map. */
  corner: Readonly<ShallowRef<HTMLElement | null>>
  /** Markers can be dragged, moved by the arrow keys and picked. */
  isEditable: boolean
  pick: (marker: Marker) => void
  move: (marker: Marker, place: Pick<Marker, 'lat' | 'lng'>) => void
}

/** A key press moves a marker by so many pixels on the screen, with the shift key ten times as far. */
const keySteps: Partial<Record<string, [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** A picture that can be zoomed and moved, with markers on it. */
export function useMap(frame: Readonly<ShallowRef<HTMLElement | null>>, { corner, isEditable, pick, move }: MapOptions) {
  const placed = shallowReactive(new Map<string, Placed>())
  const sizes = new WeakMap<Element, { width: number; height: number }>()
  let map: PictureMap | undefined
  let picture: ImageOverlay | undefined
  let bounds: LatLngBoundsExpression | undefined
  /** The zoom at which all of the picture is seen, unless the user has chosen another one. */
  let wholeZoom: number | undefined

  function showAll() {
    if (!map || !bounds) return
    map.setMinZoom(Math.min(-5, map.getBoundsZoom(bounds)))
    map.fitBounds(bounds, { animate: false })
    wholeZoom = map.getZoom()
  }

  /** While all of the picture is seen, so are all labels. */
  function roomOf(map: PictureMap) {
    const { x: left, y: top } = map.containerPointToLayerPoint([0, 0])
    const { x: width, y: height } = map.getSize()
    const { offsetLeft = 0, offsetTop = 0, offsetWidth = 0, offsetHeight = 0 } = corner.value ?? {}
    return {
      within: { left, top, right: left + width, bottom: top + height },
      taken: [{ x: left + offsetLeft + offsetWidth / 2, y: top + offsetTop + offsetHeight / 2, width: offsetWidth, height: offsetHeight }],
    }
  }

  let frameRequest = 0
  /** Labels give way to each other only where they are read: whoever places them sees where they are. */
  function arrange() {
    frameRequest = 0
    if (!map || isEditable) return
    const all = [...placed.values()].filter(({ box }) => sizes.has(box))
    const places = all.map(({ pin }) => map!.latLngToLayerPoint(pin.getLatLng()))
    const moves = spread(
      all.map(({ box }, index) => ({ ...places[index]!, ...sizes.get(box)! })),
      map.getZoom() === wholeZoom ? roomOf(map) : {},
    )
    for (const [index, { pin, lead }] of all.entries()) {
      const { x, y } = moves[index]!
      const before = lead.getLatLngs().length > 0
      if (!x && !y && !before) continue
      pin.getElement()!.style.translate = `calc(-50% + ${x.toFixed(0)}px) calc(-50% + ${y.toFixed(0)}px)`
      lead.setLatLngs(x || y ? [pin.getLatLng(), map.layerPointToLatLng(places[index]!.add([x, y]))] : [])
    }
  }
  const arrangeSoon = () => void (frameRequest ||= requestAnimationFrame(arrange))

  const resized = new ResizeObserver(entries => {
    for (const {
      target,
      borderBoxSize: [size],
    } of entries) {
      if (target === frame.value) {
        map?.invalidateSize({ animate: false })
        if (map?.getZoom() === wholeZoom) showAll()
      } else sizes.set(target, { width: size!.inlineSize, height: size!.blockSize })
    }
    arrangeSoon()
  })

  function onKey(event: KeyboardEvent, { marker, pin }: Placed) {
    const step = keySteps[event.key]
    if (!step || !map) return
    event.preventDefault()
    event.stopPropagation()
    const far = event.shiftKey ? 20 : 2
    const { x, y } = map.latLngToContainerPoint(pin.getLatLng())
    const { lat, lng } = map.containerPointToLatLng([x + step[0] * far, y + step[1] * far])
    move(marker, { lat, lng })
  }

  function place(marker: Marker): Placed {
    const box = document.createElement('div')
    const pin = new Pin([marker.lat, marker.lng], {
      icon: new DivIcon({ html: box, className: 'map-pin', iconSize: undefined }),
      draggable: isEditable,
      autoPan: isEditable,
      keyboard: isEditable,
      interactive: isEditable,
      riseOnHover: true,
    }).addTo(map!)
    const lead = new Polyline([], { className: 'map-lead', color: '#17303a', weight: 2, interactive: false }).addTo(map!)
    const entry = { marker, pin, box, lead }
    if (isEditable) {
      pin.on('click', () => pick(entry.marker))
      pin.on('dragend', () => move(entry.marker, pin.getLatLng()))
      const element = pin.getElement()!
      element.setAttribute('aria-label', `${marker.item.name}, ${marker.property.name}`)
      element.addEventListener('keydown', event => onKey(event, entry))
    }
    resized.observe(box)
    return entry
  }

  onMounted(() => {
    map = new PictureMap(frame.value!, {
      crs: CRS.Simple,
      center: [0, 0],
      zoom: -5,
      minZoom: -5,
      maxZoom: 5,
      zoomSnap: 0.25,
      attributionControl: false,
      zoomControl: false,
      maxBoundsViscosity: 1,
    })
    map.addControl(new Control.Zoom({ zoomInTitle: `${t('zoom')} +`, zoomOutTitle: `${t('zoom')} −` }))
    map.on('zoomend', arrangeSoon)
    resized.observe(frame.value!)
  })
  onBeforeUnmount(() => {
    cancelAnimationFrame(frameRequest)
    resized.disconnect()
    // A zoom that is under way ends by a timer of its own, which still looks for the map.
    setTimeout(left => left?.remove(), 1000, map)
    map = undefined
  })

  return {
    placed,

    /** The picture reaches from its middle so many units to each side, whatever is shown of it. */
    showPicture({ address, width, height }: Picture) {
      if (!map) return
      bounds = [
        [-4 * height, -4 * width],
        [4 * height, 4 * width],
      ]
      picture?.remove()
      picture = address ? new ImageOverlay(address, bounds).addTo(map) : undefined
      map.setMaxBounds(bounds)
      showAll()
    },

    /** Markers stay where they are unless they have moved; their labels change by themselves. */
    showMarkers(markers: readonly Marker[]) {
      if (!map) return
      const left = new Set(placed.keys())
      for (const marker of markers) {
        left.delete(marker.id)
        const known = placed.get(marker.id)
        if (!known) placed.set(marker.id, place(marker))
        else {
          if (known.marker !== marker) placed.set(marker.id, Object.assign(known, { marker }))
          const { lat, lng } = known.pin.getLatLng()
          if (lat !== marker.lat || lng !== marker.lng) known.pin.setLatLng([marker.lat, marker.lng])
        }
      }
      for (const id of left) {
        const { pin, box, lead } = placed.get(id)!
        resized.unobserve(box)
        pin.remove()
        lead.remove()
        placed.delete(id)
      }
      arrangeSoon()
    },
  }
}
