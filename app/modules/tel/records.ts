import type { ItemType } from '@/core/constants'
import type { Id, ImageId, ItemId } from '@/core/ids'
import { normaliser } from '@/core/server/normalise'

export type PropertyId = Id<'telemetry property'>
export type MapId = Id<'plant map'>

export type PropertyType = 'NUMERIC' | 'STRING' | 'BOOLEAN'
export type Value = number | string | boolean

/** A range of values with a colour. `min` and `max` are optional; 0 is a valid limit. */
export interface Threshold {
  /** Unique within its property. */
  description: string
  min?: number | null
  max?: number | null
  color: string
}

/** A measured property of an item. */
export interface TelemetryProperty {
  id: PropertyId
  name: string
  type: PropertyType
  /** Latest value, in responses about items. */
  value?: Value | null
  timestamp?: number | null
  /** Whether it is a favourite of the user. */
  favorite?: boolean
}

/** An item with telemetry. */
export interface TelemetryItem {
  id: ItemId
  name: string
  type: ItemType
  imageId: ImageId | null
  telemetrized: boolean
  /** MQTT topic to which the item's sensors publish. */
  topic?: { url: string } | null
  properties?: TelemetryProperty[]
  /** `properties` contains only the first ones. */
  furtherProperties?: boolean
}
export const normaliseTelemetryItem = normaliser<TelemetryItem>({ name: '', imageId: null })

/** A stored value. */
export interface SensorValue {
  id: Id<'sensor value'>
  /** Name of the property. */
  property: string
  type: PropertyType
  value: Value
  timestamp: number
  reliable: boolean
}

export interface SeriesPoint {
  timestamp: number
  value: number
}

export interface Occurrence {
  value: Value
  occurrences: number
}

/** Data for the chart of a property. */
export interface PropertyChartData {
  property: TelemetryProperty
  /** For numeric properties, sorted by time. */
  series?: SeriesPoint[] | null
  /** For texts and booleans: how often each value was measured. */
  occurrences?: Occurrence[] | null
  /** Statistics by their symbols, such as "μ". */
  statsValues?: Record<string, number> | null
  thresholds?: Threshold[] | null
  /** The series is simplified, since there are too many values. */
  approximation?: boolean
  /** The simplified series contains only the newest part of the period. */
  mostRecentOnly?: boolean
}

/** Latest value of a property on a map. */
export interface PropertyState {
  id: PropertyId
  latest?: { value: Value; timestamp: number } | null
  thresholds?: Threshold[] | null
}

export interface MarkerStyle {
  markerName: boolean
  itemName: boolean
  propName: boolean
  propValue: boolean
  propDate: boolean
  thresholdColor: boolean
  backgroundColor: string
  textColor: string
}

/** A marker on a map, which shows the latest value of a property. */
export interface Marker {
  /** Key in `markers`. */
  id: string
  item: Pick<TelemetryItem, 'id' | 'name'>
  property: Pick<TelemetryProperty, 'id' | 'name' | 'type'>
  viewMode: MarkerStyle
  /** Distance from the centre of the picture, upwards and to the right; 8 units per pixel. */
  lat: number
  lng: number
  /** Custom title. */
  markerName?: string | null
  /** In pixels; default: the width of the content. */
  width?: number | null
  /** Shows the colour of the value's threshold. */
  thresholdColor?: boolean
}

/** A picture, such as a floor plan, with markers for measured values. */
export interface TelMap {
  id: MapId
  name: string
  description?: string | null
  imageId: ImageId | null
  json: {
    markers: Record<string, Marker>
    /** Style of new markers. */
    markerMapDefault?: MarkerStyle | null
  }
}
export const normaliseMap = normaliser<TelMap>({ name: '', imageId: null, json: { markers: {} } })
