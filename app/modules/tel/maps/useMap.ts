import type { Marker } from '../records'
import { CRS, DivIcon, ImageOverlay, type LatLngBoundsExpression, Map as PictureMap, Marker as Pin, Control, Polyline } from 'leaflet'
import { onBeforeUnmount, onMounted, type ShallowRef, shallowReactive } from 'vue'
import { t } from '@/core/texts/translationsService'
import { avoidOverlaps } from './avoidOverlaps'

/** A marker with its Leaflet layers. */
export interface Placed {
  marker: Marker
  pin: Pin
  /** Container of the label, which is rendered with `Teleport`. */
  box: HTMLElement
  /** Line from a moved label to its marker. */
  lead: Polyline
}

interface Picture {
  /** Empty if there is no picture; the size is still needed for the markers. */
  address: string
  width: number
  height: number
}

interface MapOptions {
  /** Element above the map that labels shouldn't be covered by. */
  corner: Readonly<ShallowRef<HTMLElement | null>>
  /** Markers can be selected and moved, by dragging or with the arrow keys. */
  isEditable: boolean
  pick: (marker: Marker) => void
  move: (marker: Marker, place: Pick<Marker, 'lat' | 'lng'>) => void
}

/** Direction in which an arrow key moves a marker: by 2 pixels, or by 20 with the Shift key. */
const keySteps: Partial<Record<string, [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** Zoomable picture with markers, based on Leaflet. */
export function useMap(frame: Readonly<ShallowRef<HTMLElement | null>>, { corner, isEditable, pick, move }: MapOptions) {
  const placed = shallowReactive(new Map<string, Placed>())
  const sizes = new WeakMap<Element, { width: number; height: number }>()
  let map: PictureMap | undefined
  let picture: ImageOverlay | undefined
  let bounds: LatLngBoundsExpression | undefined
  /** Zoom level at which the whole picture is visible. */
  let wholeZoom: number | undefined

  function showAll() {
    if (!map || !bounds) return
    map.setMinZoom(Math.min(-5, map.getBoundsZoom(bounds)))
    map.fitBounds(bounds, { animate: false })
    wholeZoom = map.getZoom()
  }

  /** Keeps all labels visible while the whole picture is. */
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
  /** Moves overlapping labels apart, except in the editor, where they stay at their markers. */
  function arrange() {
    frameRequest = 0
    if (!map || isEditable) return
    const all = [...placed.values()].filter(({ box }) => sizes.has(box))
    const places = all.map(({ pin }) => map!.latLngToLayerPoint(pin.getLatLng()))
    const moves = avoidOverlaps(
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
    // Delayed, since Leaflet throws an error if the map is removed during a zoom animation.
    setTimeout(left => left?.remove(), 1000, map)
    map = undefined
  })

  return {
    placed,

    /** The picture's centre is at [0, 0], and each of its pixels is 8 units wide (see `lat` of `Marker`). */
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

    /** Adds, moves and removes markers. Labels are updated by Vue. */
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
