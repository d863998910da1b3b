import type { Id, ItemId, SkuId, UserVrkId } from '@/core/ids'
import type { Role } from '@/core/records'
import { shallowRef } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { reported } from '@/core/server/server'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getUser } from '@/core/session/vrkAuthenticationService'
import { getInstantiationRoles } from './ProductionService'

const starters = shallowRef<readonly Role[]>([])
let asked: Promise<void> | undefined

/** They are asked for once; after a failure their next use asks again. */
function getStarters() {
  asked ??= getInstantiationRoles().then(({ results }) => {
    starters.value = results
  }, (error) => {
    asked = undefined
    reported(error)
  })
  return starters.value
}

/**
 * Whether the user may start productions, as the role of the page shown or else as any of his own. It is no until the
 * answer is here; a template that asks is drawn again then.
 */
export function canUserStartProduction(): boolean {
  if (isSystemAdmin()) return true
  const role = getCurrentRouteRole()
  const acting = role ? [role] : getUser()?.vrkRoles.map(({ code }) => code) ?? []
  return getStarters().some(({ code }) => acting.includes(code))
}

interface Choices {
  /** The user's own, or none. */
  group?: unknown
  items?: readonly { id: ItemId }[]
  users?: readonly { vrkId: UserVrkId }[]
  families?: readonly { id: Id<'sku family'> | null }[]
  skus?: readonly { id: SkuId }[]
}

/** The filter of the statistics as the server takes it: identifiers in place of records. */
export function getConvertedStatsFilter<Filter extends Choices>({ group, items = [], users = [], families = [], skus = [], ...rest }: Filter) {
  const chosen = {
    itemId: items.map(({ id }) => id),
    userId: users.map(({ vrkId }) => vrkId),
    skuFamilyId: families.map(({ id }) => id),
    skuId: skus.map(({ id }) => id),
  }
  return {
    ...rest,
    group: Array.isArray(group) ? group.length === 1 : group === 1 || group === true,
    ...Object.fromEntries(Object.entries(chosen).filter(([, ids]) => ids.length)),
  }
}
