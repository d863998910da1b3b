import type { useItem } from './useItem'
import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef, watch } from 'vue'
import { readCode } from './codeReader'
import { elementPicture } from './scene/elementPicture'
import { followMarker } from './scene/followMarker'
import { createMarkerScene } from './scene/markerScene'
import { textPicture } from './scene/textPicture'
import { type ArText, t } from './texts'

const defaultZoom = 0.5
const smallestZoom = 0.2
/** Intervals in milliseconds for reading QR codes and for redrawing the summary. */
const readPause = 100
const drawPause = 500

const faults: Record<string, ArText> = {
  NotAllowedError: 'camera_refused',
  NotReadableError: 'camera_in_use',
  NotFoundError: 'camera_missing',
}

type Refs = Record<'video' | 'canvas' | 'dashboard', Readonly<ShallowRef<HTMLElement | null>>>

/** Tracks the marker with the camera, reads the QR code beside it, and shows the summary of that item on it. */
export function useMarker({ video, canvas, dashboard }: Refs, item: ReturnType<typeof useItem>) {
  const isReady = shallowRef(false)
  const isFound = shallowRef(false)
  const zoom = shallowRef(defaultZoom)
  /** Text key of the camera's error. */
  const fault = shallowRef<ArText>()
  const timers: ReturnType<typeof setInterval>[] = []
  let stop = () => {}

  async function start() {
    const summary = Object.assign(document.createElement('canvas'), { width: 1024, height: 1536 })
    const notice = textPicture(1200, 700)
    const scene = createMarkerScene(canvas.value as HTMLCanvasElement, summary, notice.canvas)
    const drawSummary = elementPicture(dashboard.value!, summary)

    watch(
      item.isLoading,
      async isLoading => {
        await notice.write(t(isLoading ? 'ar_loading_in_progress' : 'ar_put_new_qrcode'))
        scene.renew('notice')
      },
      { immediate: true },
    )

    /** The item in the last rendered summary. */
    let drawn: typeof item.recap.value
    async function redraw() {
      const recap = item.recap.value
      if (!recap) return
      const put = await drawSummary()
      // Another item may be shown by now.
      if (recap !== item.recap.value) return
      put()
      scene.renew('summary')
      drawn = recap
    }
    watch([item.recap, item.module], redraw, { flush: 'post' })

    const camera = await followMarker(video.value as HTMLVideoElement, './vrk-marker.patt', {
      onResize: (width, height, focalLength) => scene.fit(width, height, focalLength),
      onFrame(pose) {
        if (isFound.value && !pose) {
          item.clear()
          zoom.value = defaultZoom
        }
        isFound.value = pose !== undefined
        scene.draw(pose, zoom.value, item.recap.value !== undefined && item.recap.value === drawn)
      },
      onLost() {
        item.clear()
        isFound.value = false
        fault.value = 'camera_missing'
      },
    })
    stop = () => {
      camera.stop()
      scene.end()
    }

    let isReading = false
    async function read() {
      if (isReading || !isFound.value || !item.needsCode()) return
      isReading = true
      const text = await readCode(camera.picture()).finally(() => (isReading = false))
      // The marker may have disappeared meanwhile.
      if (text && isFound.value) await item.show(text)
    }
    timers.push(
      setInterval(() => void read(), readPause),
      setInterval(() => void redraw(), drawPause),
    )
    isReady.value = true
  }

  onMounted(() =>
    start().catch((error: unknown) => {
      console.warn('Camera', error)
      fault.value = faults[(error as Error).name] ?? 'reload_app_retry'
    }),
  )
  onBeforeUnmount(() => {
    timers.forEach(clearInterval)
    stop()
  })

  const rounded = (value: number) => Math.round(value * 10) / 10
  return {
    isReady,
    isFound,
    fault,
    addZoom: () => (zoom.value = rounded(zoom.value + 0.1)),
    removeZoom: () => (zoom.value = Math.max(smallestZoom, rounded(zoom.value - 0.1))),
    resetZoom: () => (zoom.value = defaultZoom),
  }
}
