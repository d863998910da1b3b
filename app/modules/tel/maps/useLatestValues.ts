import type { PropertyState } from '../records'
import { shallowReactive } from 'vue'

/** Latest values by property id. A reactive map, so that only changed labels are rendered again. */
export type LatestValues = ReadonlyMap<string, PropertyState>

/** Maximum number of labels to update per animation frame. */
const atOnce = 25

const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve))
const isSame = (one: PropertyState | undefined, other: PropertyState) =>
  one?.latest?.timestamp === other.latest?.timestamp
  && one?.latest?.value === other.latest?.value
  && JSON.stringify(one?.thresholds) === JSON.stringify(other.thresholds)

/** Latest values for a map. Updated in small batches, so that a map with hundreds of labels doesn't freeze. */
export function useLatestValues() {
  const latestValues = shallowReactive(new Map<string, PropertyState>())
  let newest = 0

  async function applyLatest(latest: readonly PropertyState[]) {
    const turn = ++newest
    const known = new Set(latest.map(({ id }) => String(id)))
    for (const id of latestValues.keys()) if (!known.has(id)) latestValues.delete(id)
    const changed = latest.filter(state => !isSame(latestValues.get(String(state.id)), state))
    for (let start = 0; start < changed.length && turn === newest; start += atOnce) {
      if (start) await nextFrame()
      for (const state of changed.slice(start, start + atOnce)) latestValues.set(String(state.id), state)
    }
  }
  return { latestValues: latestValues as LatestValues, applyLatest }
}
