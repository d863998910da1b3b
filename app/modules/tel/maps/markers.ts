import type { Marker, MarkerStyle, TelemetryItem, TelemetryProperty, TelMap } from '../records'
import { draftOf } from '@/core/forms/draft'

export type Markers = TelMap['json']['markers']
/** An edited map; a new one has no `id`. */
export type MapDraft = Omit<TelMap, 'id'> & Partial<Pick<TelMap, 'id'>>

export const defaultMarkerStyle: MarkerStyle = {
  markerName: false,
  itemName: true,
  propName: true,
  propValue: true,
  propDate: true,
  thresholdColor: false,
  backgroundColor: '#00546a',
  textColor: '#ffffff',
}

type ItemRef = Pick<TelemetryItem, 'id' | 'name'>
type PropertyRef = Pick<TelemetryProperty, 'id' | 'name' | 'type'>

export const markerOf = (markers: Markers, item: Pick<ItemRef, 'id'>, property: Pick<PropertyRef, 'id'>) =>
  Object.values(markers).find(marker => marker.item.id === item.id && marker.property.id === property.id)

/** Concatenates the ids of item and property, with a separator only if that key is taken by another pair. */
function keyFor(markers: Markers, item: ItemRef, property: PropertyRef) {
  const plain = `${item.id}${property.id}`
  return plain in markers ? `${item.id}-${property.id}` : plain
}

/** Adds a marker in the middle of the picture, in the map's default style. */
export function addMarker({ markers, markerMapDefault }: TelMap['json'], item: ItemRef, property: PropertyRef): Marker {
  const id = keyFor(markers, item, property)
  markers[id] = {
    id,
    item: { id: item.id, name: item.name },
    property: { id: property.id, name: property.name, type: property.type },
    viewMode: draftOf(markerMapDefault ?? defaultMarkerStyle),
    lat: 0,
    lng: 0,
  }
  return markers[id]
}

export function removeMarker(markers: Markers, marker: Marker) {
  const key = Object.keys(markers).find(key => markers[key] === marker || markers[key]?.id === marker.id)
  if (key !== undefined) delete markers[key]
}
