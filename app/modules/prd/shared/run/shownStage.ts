import type { Run, StageId, StageInstance } from '../../records'
import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useAddressMemory } from '@/core/pages/addressMemory'

type Staged = Pick<Run, 'stages'> & { currentStage: Pick<StageInstance, 'id'> | null }

/** The stage that is wanted, by an address if need be; else the one that runs, else the first. */
export const stageIn = ({ stages, currentStage }: Staged, wanted: unknown): StageInstance | undefined =>
  stages.find(({ id }) => String(id) === String(wanted)) ?? stages.find(({ id }) => id === currentStage?.id) ?? stages[0]

/** Whoever looks at the stage that runs goes on with the production; whoever looks at another one stays there. */
export const followed = (shown: StageId | undefined, before: Staged, now: Staged) =>
  now.currentStage && before.currentStage?.id === shown ? now.currentStage.id : shown

/** Which stage of a production is looked at. The address remembers it, with whatever else is looked at. */
export function useShownStage(production: () => Run, rest: () => Record<string, string>) {
  const id = shallowRef(stageIn(production(), useRoute().query.stageId)?.id)
  /** The stage that has just begun shows what to mind. */
  const showHint = shallowRef(false)

  watch(production, (now, before) => {
    const next = followed(id.value, before, now)
    if (next === id.value) return
    id.value = next
    showHint.value = true
  })

  const remember = useAddressMemory()
  watch(() => ({ ...rest(), ...(id.value !== undefined && { stageId: String(id.value) }) }), remember, { immediate: true })
  // The stages go with their production; its line stays.
  onScopeDispose(() => remember({}))

  return { stage: computed(() => stageIn(production(), id.value)), showHint, choose: (stage: StageInstance) => void (id.value = stage.id) }
}
