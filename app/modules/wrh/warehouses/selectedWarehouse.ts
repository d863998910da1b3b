import type { ItemId } from '@/core/ids'
import type { Warehouse } from '../records'
import { computed, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { reported } from '@/core/server/server'
import { readText, writeText } from '@/core/storage'
import { getWarehouseById } from '../WrhWarehousesService'

const key = 'wrh-selecte-warehouse-filter'

/** The warehouse that a page's address names by its item; without one the last that was chosen in this session. */
export function useSelectedWarehouse() {
  const route = useRoute()
  const router = useRouter()

  const id = computed(() => (typeof route.query.warehouseId === 'string' ? route.query.warehouseId : undefined))
  /** Missing while it is being loaded. */
  const warehouse = shallowRef<Warehouse>()

  const show = (itemId?: ItemId | string) => router.replace({ query: { ...route.query, warehouseId: itemId } })

  const { path } = route
  /** Whoever has chosen another one meanwhile, or has left the page, no longer waits for it. */
  const isAwaited = (itemId: string) => route.path === path && id.value === itemId && !warehouse.value

  async function load(itemId?: string) {
    if (String(warehouse.value?.itemId) === itemId) return
    warehouse.value = undefined
    if (!itemId) return
    try {
      const found = await getWarehouseById(itemId as unknown as ItemId)
      if (isAwaited(itemId)) warehouse.value = found
    } catch (error) {
      reported(error)
      if (isAwaited(itemId)) await show()
    }
  }
  watch(id, load)
  const last = readText(sessionStorage, key)
  if (!id.value && last) void show(last)
  else void load(id.value)

  async function select(chosen: Warehouse) {
    warehouse.value = chosen
    writeText(sessionStorage, key, String(chosen.itemId))
    await show(chosen.itemId)
  }
  return { id, warehouse, select, close: () => show() }
}
