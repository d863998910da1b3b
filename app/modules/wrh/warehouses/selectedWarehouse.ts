import type { ItemId } from '@/core/ids'
import type { Warehouse } from '../records'
import { computed, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { useLoad } from '@/core/server/useLoad'
import { readText, writeText } from '@/core/storage'
import { getWarehouseById } from '../WrhWarehousesService'

const key = 'wrh-selecte-warehouse-filter'

/** The warehouse that a page's address names by its item; without one the last that was chosen in this session. */
export function useSelectedWarehouse() {
  const route = useRoute()
  const router = useRouter()
  const id = computed(() => (typeof route.query.warehouseId === 'string' ? route.query.warehouseId : undefined))
  const show = (itemId?: ItemId | string) => router.replace({ query: { ...route.query, warehouseId: itemId } })

  /** As the list has brought it. */
  const chosen = shallowRef<Warehouse>()
  const known = () => (String(chosen.value?.itemId) === id.value ? chosen.value : undefined)
  /** Null without one. */
  const warehouse = useLoad(async () => (id.value ? getWarehouseById(id.value as unknown as ItemId) : null), { of: () => id.value, known })
  // The last one may have been deleted since.
  watch(
    () => warehouse.isGone,
    isGone => isGone && void show(),
  )

  const last = readText(sessionStorage, key)
  if (!id.value && last) void show(last)

  async function select(row: Warehouse) {
    chosen.value = row
    writeText(sessionStorage, key, String(row.itemId))
    await show(row.itemId)
  }
  return { id, warehouse, select, close: () => show() }
}
