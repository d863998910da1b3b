import type { NearItem } from './nearestItem'
import { onBeforeUnmount, shallowRef } from 'vue'
import { untilDone } from '@/core/untilDone'
import { deviceUtil } from '@/device/device'

/** The nearest item with a beacon, updated until the component is unmounted. Always undefined in a browser. */
export function useNearItem() {
  const nearItem = shallowRef<NearItem>()
  if (deviceUtil.isDevice) {
    const scanner = untilDone(() => import('./BleScannerService'))
    void scanner.then(({ start }) =>
      start(
        item => (nearItem.value = item),
        () => (nearItem.value = undefined),
      ),
    )
    onBeforeUnmount(() => void scanner.then(({ stop }) => stop()))
  }
  return nearItem
}
