/*
 * Guards access to items and their sensors and shapes both for the JSON answers. Lookups first
 * fetch a record through the caller, then require a right on it, with a stricter one for changes.
 * The views add what depends on the user, the favorites, and the latest value, which is computed
 * from the stored values at each call.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { TelemetryItem, TelemetryProperty } from '../../app/modules/tel/records.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ItemRecord, Records, SensorPropertyRecord, Sent } from '../records.ts'
import { refuseAsMissing } from '../core/refusal.ts'
import { isAdmin, ownRecord, requireRight } from '../core/rights.ts'
import { moduleOf } from '../organisation/roles.ts'
import type { Caller } from '../core/sessions.ts'
import { topicOf } from '../organisation/views.ts'
import { firstOf, type StoredValues } from './storedValues.ts'

/** The modules whose roles may read sensor values. */
const readers = ['TEL', 'PRD', 'RCT']

/**
 * Simulated values are still cut off at the present, but fed ones with a future time are included.
 */
const everything = { since: 0, until: Infinity }

/** The number of properties in an item's JSON, unless the request asks for another one. */
const mostProperties = 20

/** Looks up items with their sensors, checks access to them, and converts them to the JSON that the program reads. */
export function telemetryViews({ items, sensorProperties, favoriteProperties }: Records, stored: StoredValues) {
  const propertiesOf = (item: ItemRecord) => sensorProperties.where(({ itemId }) => itemId === item.id)

  // Resolves the caller's roles once, so that the returned test can be applied to many items.
  function readableBy(caller: Caller) {
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    return (item: ItemRecord) =>
      item.groupId === caller.group.id && (isAdmin(caller) || rolesOn(item).some(role => readers.includes(moduleOf(role) ?? '')))
  }
  function itemFor(caller: Caller, id: unknown) {
    const item = ownRecord(caller, items, id)
    requireRight(readableBy(caller)(item))
    return item
  }
  // A role that allows reading is not enough here: it takes an admin or a TEL_MANAGER on this very
  // item.
  function itemToChange(caller: Caller, id: unknown) {
    const item = ownRecord(caller, items, id)
    requireRight(isAdmin(caller) || itemTree(items).rolesOf(caller.user.id)(item).includes(userTypes.TEL_MANAGER))
    return item
  }
  // Searches only the given item, so the id of another item's property counts as missing.
  const propertyOf = (item: ItemRecord, id: string) => propertiesOf(item).find(property => String(property.id) === id) ?? refuseAsMissing()

  const favoritesOf = ({ user }: Caller) =>
    new Set(favoriteProperties.where(({ userId }) => userId === user.id).map(({ propertyId }) => propertyId))

  /** The latest reliable value. */
  const latestOf = (property: SensorPropertyRecord) => {
    // The sequence is generated lazily, so stopping at the first value avoids producing the whole
    // history. Without a reliable value the result is undefined, and the property's JSON then has
    // neither value nor timestamp.
    const [newest] = firstOf(1, stored.newestFirst([property], { ...everything, reliable: true }))
    return newest && { value: newest.value, timestamp: newest.time }
  }

  const propertyView =
    (favorites: Set<number>) =>
    (property: SensorPropertyRecord): Sent<TelemetryProperty> => ({
      id: property.id,
      name: property.name,
      type: property.type,
      favorite: favorites.has(property.id),
      ...latestOf(property),
    })

  const itemView = (caller: Caller, most = mostProperties) => {
    const favorites = favoritesOf(caller)
    return (item: ItemRecord): Sent<TelemetryItem> => {
      const { id, name, type, imageId, telemetrized } = item
      // Favorites go first so that the cut below drops them last.
      const [first = [], rest = []] = [true, false].map(isFavorite =>
        propertiesOf(item).filter(property => favorites.has(property.id) === isFavorite),
      )
      // Of 25 properties, 20 are sent and `furtherProperties` is true; latest values are computed
      // just for those 20.
      const all = telemetrized ? [...first, ...rest] : []
      return {
        id,
        name,
        type,
        imageId,
        telemetrized,
        topic: telemetrized ? { url: topicOf(caller.group, item) } : null,
        properties: all.slice(0, most).map(propertyView(favorites)),
        furtherProperties: all.length > most,
      }
    }
  }

  return { propertiesOf, readableBy, itemFor, itemToChange, propertyOf, favoritesOf, latestOf, propertyView, itemView }
}
