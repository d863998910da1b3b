import { expect, it, vi } from 'vitest'
import { fakeDevice } from '@/device/fakeDevice'

vi.mock('./FirebaseService')
vi.mock('./MqttService')
vi.mock('@/core/server/upToDate')

it.each([
  ['a phone', true, { pushes: 1, connections: 0 }],
  ['a browser', false, { pushes: 0, connections: 1 }],
])('starts only once in %s', async (_, isDevice, started) => {
  vi.resetModules()
  const { replaceDevice } = await import('@/device/device')
  const { device, fire } = fakeDevice({ isDevice })
  replaceDevice(device)
  const [push, broker, { refreshAll }, { startFeed }] = await Promise.all([
    import('./FirebaseService'),
    import('./MqttService'),
    import('@/core/server/upToDate'),
    import('./feed'),
  ])

  startFeed()
  startFeed()
  await new Promise(resolve => setTimeout(resolve))
  expect({ pushes: vi.mocked(push.start).mock.calls.length, connections: vi.mocked(broker.start).mock.calls.length }).toEqual(started)
  expect(broker.prepare).toHaveBeenCalledOnce()

  expect(refreshAll).not.toHaveBeenCalled()
  fire('online')
  expect(refreshAll).toHaveBeenCalledOnce()
})
