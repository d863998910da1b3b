import type { ItemId } from '@/core/ids'
import type { PropertyId, TelemetryProperty } from '../records'
import { shallowReactive, watch } from 'vue'
import { reported } from '@/core/server/server'
import { removeFavoriteProp, setFavoriteProp } from '../TelItemsService'

export interface Favorites {
  /** Undefined until loaded. */
  list?: TelemetryProperty[]
  has: (id: PropertyId) => boolean
  isBusy: (id: PropertyId) => boolean
  /** Adds or removes a property, after the server has confirmed it. */
  toggle: (property: TelemetryProperty) => Promise<void>
}

/** The user's favourite properties of an item; `stored` returns those from the server. */
export function useFavorites(itemId: ItemId, stored: () => TelemetryProperty[] | undefined): Favorites {
  const busy = shallowReactive(new Set<PropertyId>())
  const favorites: Favorites = shallowReactive({
    has: id => favorites.list?.some(favorite => favorite.id === id) ?? false,
    isBusy: id => busy.has(id),
    async toggle(property) {
      const { id } = property
      if (busy.has(id)) return
      busy.add(id)
      const isAdded = !favorites.has(id)
      try {
        await (isAdded ? setFavoriteProp : removeFavoriteProp)(itemId, id)
        const others = favorites.list?.filter(favorite => favorite.id !== id) ?? []
        favorites.list = isAdded ? [...others, property] : others
      } catch (error) {
        reported(error)
      } finally {
        busy.delete(id)
      }
    },
  })
  watch(stored, list => (favorites.list = list), { immediate: true })
  return favorites
}
