import { userTypes } from '../../app/core/constants.ts'
import type { TemplateStatus } from '../../app/modules/prd/templates/records.ts'
import type { Call } from '../core/api.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ItemRecord, Records, TemplateRecord } from '../records.ts'
import { type Message, refuse } from '../core/refusal.ts'
import { isAdmin, mayActAs, requireRight } from '../core/rights.ts'

const unchangeable: Message = { en: 'This template is read-only.', it: 'Questo template è in sola lettura.' }

/** The status that is shown. "Read only" is shown only for templates that are neither drafts nor hidden. */
export const templateStatusOf = ({ readOnly, visibilityStatus }: Pick<TemplateRecord, 'readOnly' | 'visibilityStatus'>): TemplateStatus =>
  visibilityStatus === 'INSTANTIABLE' && readOnly ? 'READ_ONLY' : visibilityStatus

export const requirePlanner = ({ caller }: Call) => requireRight(mayActAs(caller, userTypes.PRD_MANAGER))

export function requireChangeable(call: Call, { readOnly }: { readOnly: boolean }) {
  requirePlanner(call)
  if (readOnly) refuse(400, 110, unchangeable)
}

/** Users see the templates of lines and business units where they have a role of production, there, above or on an item beneath. */
export function templatesSeenBy({ items }: Pick<Records, 'items'>, { caller }: Call) {
  const tree = itemTree(items)
  const rolesOn = tree.rolesOf(caller.user.id)
  const holds = (item: ItemRecord) => rolesOn(item).some(role => role.startsWith('USER.PRD.'))
  return ({ groupId, itemId }: Pick<TemplateRecord, 'groupId' | 'itemId'>) => {
    const place = items.find(itemId)
    return place !== undefined && groupId === caller.group.id && (isAdmin(caller) || [place, ...tree.below(place)].some(holds))
  }
}
