import { Screen } from 'quasar'
import { computed, shallowRef, watch } from 'vue'
import { debug } from '@/core/log'
import { isRecord, readStored, writeStored } from '@/core/storage'

/** On a narrow screen, the open side bar covers the page. */
export const isNarrow = computed(() => Screen.width <= 767)
export const isOpen = shallowRef(false)

/** Closes the side bar on a narrow screen, after an entry was chosen. */
export function closeIfNarrow() {
  if (isNarrow.value) isOpen.value = false
}

/** On a wide screen, the side bar can be collapsed to its icons. */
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

/** Expanded menus by module code (`main` for the core), stored until logout. */
const expanded = shallowRef<Record<string, unknown>>(readStored(sessionStorage, key, isRecord) ?? {})

export const isMenuExpanded = (code = 'main') => expanded.value[code] === true

export function toggleMenu(code = 'main') {
  expanded.value = { ...expanded.value, [code]: !isMenuExpanded(code) }
  debug('Expanded menus:', expanded.value)
  writeStored(sessionStorage, key, expanded.value)
}
