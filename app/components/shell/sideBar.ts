import { Screen } from 'quasar'
import { computed, shallowRef, watch } from 'vue'
import { isRecord, readStored, writeStored } from '@/core/storage'

/** On a narrow screen the side bar lies over the page while it is open. */
export const isNarrow = computed(() => Screen.width <= 767)
export const isOpen = shallowRef(false)

/** There it makes room for what the user has chosen in it. */
export function makeRoom() {
  if (isNarrow.value) isOpen.value = false
}

/** On a wider one it stands beside the page, in full or as icons only. */
export const isCollapsed = shallowRef(false)
watch(() => Screen.width > 1300, (hasRoom) => {
  if (hasRoom) isCollapsed.value = false
})

const key = 'sidebar-menus'

/** The menus that are folded open, by module code, `main` being the core's; kept until logout. */
const expanded = shallowRef<Record<string, unknown>>(readStored(sessionStorage, key, isRecord) ?? {})

export const isMenuExpanded = (code = 'main') => expanded.value[code] === true

export function toggleMenu(code = 'main') {
  expanded.value = { ...expanded.value, [code]: !isMenuExpanded(code) }
  writeStored(sessionStorage, key, expanded.value)
}
