import type { ItemId } from '@/core/ids'
import type { Warehouse } from '../records'
import { computed, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { reported } from '@/core/server/server'
import { useLoad } from '@/core/server/useLoad'
import { readText, writeText } from '@/core/storage'
import { getWarehouseById } from '../WrhWarehousesService'

const key = 'wrh-selecte-warehouse-filter'

/** The selected warehouse, kept in the address by the id of its item. Without one, selects the last one of this session. */
export function useSelectedWarehouse() {
  const route = useRoute()
  const router = useRouter()
  const id = computed(() => (typeof route.query.warehouseId === 'string' ? route.query.warehouseId : undefined))
  const show = (itemId?: ItemId | string) => router.replace({ query: { ...route.query, warehouseId: itemId } })

  /** The warehouse as the list has loaded it. */
  const chosen = shallowRef<Warehouse>()
  const known = () => (String(chosen.value?.itemId) === id.value ? chosen.value : undefined)
  /** Null if none is selected. */
  const warehouse = useLoad(async () => (id.value ? getWarehouseById(id.value as unknown as ItemId) : null), { of: () => id.value, known })
  // The remembered warehouse may have been deleted.
  watch(
    () => warehouse.isGone,
    isGone => {
      if (!isGone) return
      reported(warehouse.reason)
      void show()
    },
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
