import type { ItemId } from '@/core/ids'
import type { PropertyId, TelemetryProperty } from '../records'
import { shallowReactive, watch } from 'vue'
import { reported } from '@/core/server/server'
import { removeFavoriteProp, setFavoriteProp } from '../TelItemsService'

export interface Favorites {
  /** Missing until they are known. */
  list?: TelemetryProperty[]
  has: (id: PropertyId) => boolean
  isBusy: (id: PropertyId) => boolean
  /** Adds a property or takes it out, once the server agrees. */
  toggle: (property: TelemetryProperty) => Promise<void>
}

/** The properties of an item that the user wants to see first; `stored` are those that the server has named last. */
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
