import { Screen } from 'quasar'
import { computed, shallowRef, watch } from 'vue'
import { debug } from '@/core/log'
import { isRecord, readStored, writeStored } from '@/core/storage'

/** On a narrow screen the side bar lies over the page while it is open. */
export const isNarrow = computed(() => Screen.width <= 767)
export const isOpen = shallowRef(false)

/** There it makes room for what the user has chosen in it. */
export function makeRoom() {
  if (isNarrow.value) isOpen.value = false
}

/** On a wider one it stands beside the page, and may shrink to its icons. */
const isCollapsed = shallowRef(false)
export const isMini = computed(() => isCollapsed.value && !isNarrow.value)
watch(
  () => Screen.width,
  width => {
    if (width > 1300) isCollapsed.value = false
  },
)

export const isShown = computed(() => (isNarrow.value ? isOpen.value : !isCollapsed.value))

export function toggleSidebar() {
  const state = isNarrow.value ? isOpen : isCollapsed
  state.value = !state.value
}

const key = 'sidebar-menus'

/** The menus that are folded open, by module code, `main` being the core's; kept until logout. */
const expanded = shallowRef<Record<string, unknown>>(readStored(sessionStorage, key, isRecord) ?? {})

export const isMenuExpanded = (code = 'main') => expanded.value[code] === true

export function toggleMenu(code = 'main') {
  expanded.value = { ...expanded.value, [code]: !isMenuExpanded(code) }
  debug('Expanded menus:', expanded.value)
  writeStored(sessionStorage, key, expanded.value)
}
