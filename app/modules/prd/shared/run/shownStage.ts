import type { Run, StageId, StageInstance } from '../../records'
import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useAddressMemory } from '@/core/pages/addressMemory'

type Staged = Pick<Run, 'stages'> & { currentStage: Pick<StageInstance, 'id'> | null }

/** The stage from the address, or else the current one, or else the first. */
export const stageIn = ({ stages, currentStage }: Staged, wanted: unknown): StageInstance | undefined =>
  stages.find(({ id }) => String(id) === String(wanted)) ?? stages.find(({ id }) => id === currentStage?.id) ?? stages[0]

/** A user who is viewing the current stage moves on with the production; any other stage stays selected. */
export const stageToShow = (shown: StageId | undefined, before: Staged, now: Staged) =>
  now.currentStage && before.currentStage?.id === shown ? now.currentStage.id : shown

/** The selected stage, kept in the address together with `rest`. */
export function useShownStage(production: () => Run, rest: () => Record<string, string>) {
  const id = shallowRef(stageIn(production(), useRoute().query.stageId)?.id)
  /** Shows the hint again when the next stage begins. */
  const showHint = shallowRef(false)

  watch(production, (now, before) => {
    const next = stageToShow(id.value, before, now)
    if (next === id.value) return
    id.value = next
    showHint.value = true
  })

  const remember = useAddressMemory()
  watch(() => ({ ...rest(), ...(id.value !== undefined && { stageId: String(id.value) }) }), remember, { immediate: true })
  // Clears the address when another production is shown.
  onScopeDispose(() => remember({}))

  return { stage: computed(() => stageIn(production(), id.value)), showHint, choose: (stage: StageInstance) => void (id.value = stage.id) }
}
