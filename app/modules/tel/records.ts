import type { ItemType } from '@/core/constants'
import type { Id, ImageId, ItemId } from '@/core/ids'
import { normaliser } from '@/core/server/normalise'

export type PropertyId = Id<'telemetry property'>
export type MapId = Id<'plant map'>

export type PropertyType = 'NUMERIC' | 'STRING' | 'BOOLEAN'
export type Value = number | string | boolean

/** A band of values with a colour. Without a bound it is open on that side; 0 is a bound. */
export interface Threshold {
  /** Unique within its property. */
  description: string
  min?: number | null
  max?: number | null
  color: string
}

/** What an item measures. */
export interface TelemetryProperty {
  id: PropertyId
  name: string
  type: PropertyType
  /** The latest, in answers about items. */
  value?: Value | null
  timestamp?: number | null
  /** Of the logged user. */
  favorite?: boolean
}

/** An item whose sensors report. */
export interface TelemetryItem {
  id: ItemId
  name: string
  type: ItemType
  imageId: ImageId | null
  telemetrized: boolean
  /** Where the broker takes its values. */
  topic?: { url: string } | null
  properties?: TelemetryProperty[]
  /** There are more than these. */
  furtherProperties?: boolean
}
export const normaliseTelemetryItem = normaliser<TelemetryItem>({ name: '', imageId: null })

/** One value as it was stored. */
export interface SensorValue {
  id: Id<'sensor value'>
  /** The property's name. */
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

/** What a property's chart is drawn from. */
export interface PropertyChartData {
  property: TelemetryProperty
  /** Of numbers, in the order of time. */
  series?: SeriesPoint[] | null
  /** Of texts and of yes or no: how often each was measured. */
  occurrences?: Occurrence[] | null
  /** By their signs, such as "μ". */
  statsValues?: Record<string, number> | null
  thresholds?: Threshold[] | null
  /** There are too many values to send them all. */
  approximation?: boolean
  /** With an approximation: only the newest part of the period. */
  mostRecentOnly?: boolean
}

/** What a marker on a map shows. */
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

/** A label on a map with the latest value of one property. */
export interface Marker {
  /** Its key among the markers. */
  id: string
  item: Pick<TelemetryItem, 'id' | 'name'>
  property: Pick<TelemetryProperty, 'id' | 'name' | 'type'>
  viewMode: MarkerStyle
  /** From the middle of the picture upwards and to the right, eight to each of its pixels. */
  lat: number
  lng: number
  /** Its own title. */
  markerName?: string | null
  /** In pixels; without one it is as wide as what it holds. */
  width?: number | null
  /** Shows the colour of the threshold that the value is in. */
  thresholdColor?: boolean
}

/** A picture of a place with the values that are measured there. */
export interface TelMap {
  id: MapId
  name: string
  description?: string | null
  imageId: ImageId | null
  json: {
    markers: Record<string, Marker>
    /** What a further marker starts with. */
    markerMapDefault?: MarkerStyle | null
  }
}
export const normaliseMap = normaliser<TelMap>({ name: '', imageId: null, json: { markers: {} } })
