import type { PropertyState } from '../records'
import { shallowReactive } from 'vue'

/** What is measured, by the identifiers of the properties as texts: a label hears only of its own. */
export type States = ReadonlyMap<string, PropertyState>

/** So many labels are drawn anew within a frame. */
const atOnce = 25

const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve))
const isSame = (one: PropertyState | undefined, other: PropertyState) =>
  one?.latest?.timestamp === other.latest?.timestamp
  && one?.latest?.value === other.latest?.value
  && JSON.stringify(one?.thresholds) === JSON.stringify(other.thresholds)

/** Takes over what the sensors say a part at a time, so that a map with hundreds of them never halts. */
export function useStates() {
  const states = shallowReactive(new Map<string, PropertyState>())
  let newest = 0

  async function applyLatest(latest: readonly PropertyState[]) {
    const turn = ++newest
    const known = new Set(latest.map(({ id }) => String(id)))
    for (const id of states.keys()) if (!known.has(id)) states.delete(id)
    const changed = latest.filter(state => !isSame(states.get(String(state.id)), state))
    for (let start = 0; start < changed.length && turn === newest; start += atOnce) {
      if (start) await nextFrame()
      for (const state of changed.slice(start, start + atOnce)) states.set(String(state.id), state)
    }
  }
  return { states: states as States, applyLatest }
}
