import type { useItem } from './useItem'
import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef, watch } from 'vue'
import { readCode } from './codeReader'
import { elementPicture } from './scene/elementPicture'
import { followMarker } from './scene/followMarker'
import { createMarkerScene } from './scene/markerScene'
import { textPicture } from './scene/textPicture'
import { type ArText, t } from './texts'

const usualZoom = 0.5
const smallestZoom = 0.2
/** Between two looks for a code, and between two drawings of the summary. */
const readPause = 100
const drawPause = 500

const faults: Record<string, ArText> = {
  NotAllowedError: 'camera_refused',
  NotReadableError: 'camera_in_use',
  NotFoundError: 'camera_missing',
}

type Refs = Record<'video' | 'canvas' | 'dashboard', Readonly<ShallowRef<HTMLElement | null>>>

/** Follows the marker with the camera, reads the code beside it, and keeps on it what belongs to that code. */
export function useMarker({ video, canvas, dashboard }: Refs, item: ReturnType<typeof useItem>) {
  const isReady = shallowRef(false)
  const isFound = shallowRef(false)
  const zoom = shallowRef(usualZoom)
  /** Why there is no picture, as the key of a text. */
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

    /** Whose summary the picture shows. */
    let drawn: typeof item.recap.value
    async function redraw() {
      const recap = item.recap.value
      if (!recap) return
      const put = await drawSummary()
      // The marker may have gone meanwhile, or lie beside another code.
      if (recap !== item.recap.value) return
      put()
      scene.renew('summary')
      drawn = recap
    }
    watch([item.recap, item.module], redraw, { flush: 'post' })

    const camera = await followMarker(video.value as HTMLVideoElement, './vrk-marker.patt', {
      fit: (width, height, focalLength) => scene.fit(width, height, focalLength),
      see(pose) {
        if (isFound.value && !pose) {
          item.clear()
          zoom.value = usualZoom
        }
        isFound.value = pose !== undefined
        scene.draw(pose, zoom.value, item.recap.value !== undefined && item.recap.value === drawn)
      },
      lose() {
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
      if (isReading || !isFound.value || !item.isReading()) return
      isReading = true
      const text = await readCode(camera.picture()).finally(() => (isReading = false))
      // The marker may have gone meanwhile.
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
    resetZoom: () => (zoom.value = usualZoom),
  }
}
