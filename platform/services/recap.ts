/*
 * Gathers what the modules know about one item: its maintenance, the production on its line, the
 * order that uses it and its telemetry. The route first refuses callers who may not read the group
 * that owns the item, then those without a role on it, and only then asks the modules. A part of
 * the answer is null if the owner lacks the module, the caller has no role in it or the type of
 * item doesn't fit.
 */
import type { ItemRecap } from '../../ar/recap.ts'
import { itemTree } from '../items/itemTree.ts'
import { currentPartOf } from '../orders/orderFigures.ts'
import { countOf, currentStageOf, oeeOf, plannedFor } from '../production/productionFigures.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ItemRecord, ProductionRecord, Sent, StageRecord } from '../records.ts'
import { refuse } from '../core/refusal.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import { isAdmin, mayRead } from '../core/rights.ts'
import { moduleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import { storedValues } from '../telemetry/storedValues.ts'
import { telemetryViews } from '../telemetry/views.ts'
import { maintenanceRecap } from '../maintenance/maintenanceRecap.ts'

const foreign = { en: 'This item belongs to another company.', it: 'Questo item appartiene a un’altra azienda.' }
const unreadable = { en: 'You may not read this item.', it: 'Non puoi leggere questo item.' }

/** A summary of an item from all modules, for whoever scans its QR code. */
export const recap: Service = ({ at, records, publish, now }) => {
  const { groups, items, orders, productions, requests, skus, stageCategories } = records
  const maintenance = maintenanceRecap(records, requestPeople(records, publish))
  const { itemView } = telemetryViews(records, storedValues(records, now))
  const { line: lineView } = productionViews(records, now)

  const categoryOf = ({ categoryId }: StageRecord) => stageCategories.find(categoryId)
  // An open request counts if it names either the production or this stage. One about the
  // production as a whole therefore marks whichever stage is current.
  const isAsked = (stage: StageRecord, run: ProductionRecord) =>
    requests.where(
      ({ currentStatus, productionId, instanceStageId }) =>
        currentStatus !== 'CLOSED' && (productionId === run.id || instanceStageId === stage.id),
    ).length > 0

  function production(item: ItemRecord, viewer: Parameters<typeof lineView>[1]): Sent<ItemRecap['modulesInfo']['prd']> {
    if (item.type !== 'LINE') return null
    const run = productions.where(({ lineId, endTime }) => lineId === item.id && endTime === null)[0]
    const stage = run && currentStageOf(run)
    // A line with no unfinished production, or with one that has no current stage, reports only
    // the time since which it has had no work.
    if (!run || !stage) return { noWorkStartTime: lineView(item, viewer, true).noWorkStartTime }
    // For a TEMPORAL stage the counts are null rather than 0, which would read as a count that
    // found nothing.
    const isCounted = stage.type !== 'TEMPORAL'
    // Any status other than PAUSED is reported as ACTIVE. The sequence number starts at 1, so the
    // stage at index 2 is number 3. A stage that hasn't started yet gets the current time as its
    // start.
    return {
      currentStage: {
        name: stage.name,
        type: stage.type,
        color: categoryOf(stage)?.color ?? '#00546a',
        categoryDescription: categoryOf(stage)?.description ?? '',
        status: stage.status === 'PAUSED' ? 'PAUSED' : 'ACTIVE',
        sequenceOrderNumber: run.stages.indexOf(stage) + 1,
        startTime: stage.startTime ?? now(),
        expectedDuration: plannedFor(stage),
        expectedPiecesNumber: stage.expectedPiecesNumber,
        goodPiecesNumber: isCounted ? countOf(stage, 'good') : null,
        scrapsNumber: isCounted ? countOf(stage, 'scraps') : null,
        activeRequest: isAsked(stage, run),
      },
      oee: oeeOf(run, now()),
      totalStagesNumber: run.stages.length,
      processOrder: run.processOrder,
      skuCode: skus.find(run.skuId)?.code ?? null,
    }
  }

  /** The stage of an order that uses the item now. */
  function order(item: ItemRecord): Sent<ItemRecap['modulesInfo']['prc']> {
    for (const { subProductionIds, name, processOrder } of orders) {
      const run = currentPartOf(subProductionIds.map(productions.get))
      const stage = run?.startTime ? currentStageOf(run) : undefined
      // A production or stage that is only planned doesn't use the item yet, so both need a start
      // time. The first order that matches is returned.
      if (!run || !stage?.startTime || !stage.itemIds.includes(item.id)) continue
      const { type, status } = stage
      return {
        activity: {
          paused: status === 'PAUSED',
          productionOrder: { name, processOrder },
          subProduction: { name: run.name },
          stage: {
            name: stage.name,
            type,
            color: categoryOf(stage)?.color ?? '#00546a',
            categoryDescription: categoryOf(stage)?.description ?? '',
          },
        },
      }
    }
    // An object with a null activity means that no order uses the item now, whereas a plain null
    // in the route means that this part doesn't apply.
    return { activity: null }
  }

  at('vorkanta-core').get('recap/:id', call => {
    const { caller, params, query } = call
    const item = items.get(params.id)
    const owner = groups.get(item.groupId)
    if (!mayRead(caller, owner)) refuse(403, 31, foreign)
    const held = itemTree(items).rolesOf(caller.user.id)(item).map(moduleOf)
    // Admins need no role on the item, but they have already passed the check of its group like
    // everybody else.
    if (!isAdmin(caller) && !held.length) refuse(403, 32, unreadable)

    // The module must belong to the group that owns the item, not to that of the caller. This
    // holds for admins too.
    const uses = (module: 'MNT' | 'PRD' | 'TEL') => owner.modules.includes(module) && (isAdmin(caller) || held.includes(module))
    const most = query.number('max') ?? undefined
    // Orders go with the module PRD. As `prc` needs a GENERIC item and `prd` a LINE, at most one
    // of the two is filled.
    return {
      item: { name: item.name, type: item.type },
      modulesInfo: {
        mnt: uses('MNT') ? maintenance(call, 'maintenance', params.id, most) : null,
        prd: uses('PRD') ? production(item, caller.user) : null,
        prc: uses('PRD') && item.type === 'GENERIC' ? order(item) : null,
        tel: uses('TEL') ? itemView(caller, most)(item) : null,
      },
    }
  })
}
