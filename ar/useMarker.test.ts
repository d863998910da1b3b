import type { Pose } from './scene/pose'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { followMarker } from './scene/followMarker'
import { createMarkerScene } from './scene/markerScene'
import { useItem } from './useItem'
import { useMarker } from './useMarker'

const drawings = vi.hoisted(() => [] as PromiseWithResolvers<() => void>[])
vi.mock('./codeReader', () => ({ readCode: vi.fn() }))
vi.mock('./scene/followMarker', () => ({ followMarker: vi.fn() }))
vi.mock('./scene/markerScene', () => ({ createMarkerScene: vi.fn() }))
vi.mock('./scene/textPicture', () => ({ textPicture: () => ({ write: () => Promise.resolve() }) }))
vi.mock('./scene/elementPicture', () => ({
  elementPicture: () => () => {
    drawings.push(Promise.withResolvers())
    return drawings.at(-1)!.promise
  },
}))

const recapOf = (name: string) => ({ item: { name, type: 'GENERIC' }, modulesInfo: { tel: { telemetrized: false } } })
const settled = () => new Promise(resolve => setTimeout(resolve))

it('ignores the rendered summary of an earlier item', async () => {
  const scene = { fit: vi.fn(), renew: vi.fn(), draw: vi.fn<(pose: unknown, zoom: number, hasSummary: boolean) => void>(), end: vi.fn() }
  vi.mocked(createMarkerScene).mockReturnValue(scene)
  vi.mocked(followMarker).mockResolvedValue({ picture: vi.fn(), stop: vi.fn() })
  const item = useItem({}, vi.fn())
  const none = shallowRef(null)
  const page = mount({
    setup() {
      useMarker({ video: none, canvas: none, dashboard: none }, item)
      return () => null
    },
  })
  await settled()
  const [, , { onFrame }] = vi.mocked(followMarker).mock.lastCall!
  const pose = [] as unknown as Pose
  const hasSummary = () => {
    onFrame(pose)
    return scene.draw.mock.lastCall![2]
  }

  const [lathe, press] = [vi.fn(), vi.fn()]
  onFrame(pose)
  item.recap.value = recapOf('Lathe')
  await settled()
  onFrame(undefined)
  item.recap.value = recapOf('Press')
  await settled()
  drawings[0]!.resolve(lathe)
  await settled()
  expect([lathe.mock.calls.length, hasSummary()]).toEqual([0, false])
  drawings[1]!.resolve(press)
  await settled()
  expect([press.mock.calls.length, hasSummary()]).toEqual([1, true])
  onFrame(undefined)
  expect(hasSummary()).toBe(false)
  page.unmount()
})
