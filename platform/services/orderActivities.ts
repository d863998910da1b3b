import { pageOf } from '../core/collection.ts'
import { orderRights } from '../orders/orderRights.ts'
import { orderViews } from '../orders/orderViews.ts'
import type { ProductionRecord, StageRecord, UserRecord, WorkRecord } from '../records.ts'
import { refuseAsMissing } from '../core/refusal.ts'
import type { Service } from '../server.ts'

interface Task {
  run: ProductionRecord
  stage: StageRecord
  own: WorkRecord
}

/** An operator's own activities on the stages of orders, current and past ones. */
export const orderActivities: Service = ({ at, records, now }) => {
  const { get } = at('vorkanta-production-order')
  const { orders, productions, stageCategories } = records
  const rights = orderRights(records)
  const views = orderViews(records, now)

  const tasksOf = ({ id }: UserRecord): Task[] =>
    productions
      .where(({ orderId, instantiated }) => orderId !== null && instantiated)
      .flatMap(run =>
        run.stages.flatMap(stage => {
          const own = stage.operators.find(({ userId }) => userId === id)
          return own ? { run, stage, own } : []
        }),
      )
  const orderOf = ({ run }: Task) => orders.get(run.orderId)

  get('productionOrderActivities', ({ caller }) => {
    const open = tasksOf(caller.user)
      .filter(({ stage, own, run }) => own.currentlyInvolved && own.status !== 'COMPLETED' && !stage.endTime && !run.archived)
      .sort((one, other) => orderOf(one).currentPriority - orderOf(other).currentPriority || one.stage.id - other.stage.id)
    const view = ({ run, stage }: Task) => views.activity(run, stage, caller.user)
    return {
      assigned: {
        active: open.filter(({ own }) => own.status !== 'INACTIVE').map(view),
        notActive: open.filter(({ own }) => own.status === 'INACTIVE').map(view),
      },
    }
  })

  get('productionOrderActivities/:id', call => {
    const { run, stage } = rights.stageAt(call, Number(call.params.id))
    return run.orderId === null ? refuseAsMissing() : views.activity(run, stage, call.caller.user)
  })

  get('productionOrderActivityArchive', ({ caller, query }) => {
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const endOf = ({ own, stage }: Task) => own.until ?? stage.endTime ?? 0
    const done = tasksOf(caller.user)
      .filter(({ own, stage }) => own.status === 'COMPLETED' || (own.since !== null && stage.endTime !== null))
      .filter(task => endOf(task) >= since && endOf(task) <= until)
      .sort((one, other) => endOf(other) - endOf(one))
    return pageOf(
      done,
      query,
      {
        search: task => [
          task.stage.name,
          task.run.name,
          orderOf(task).name,
          task.run.processOrder,
          stageCategories.find(task.stage.categoryId)?.description,
        ],
        parts: { processOrder: task => [task.run.processOrder, orderOf(task).processOrder] },
        filters: { itemId: ({ stage }) => stage.itemIds, categoryId: ({ stage }) => stage.categoryId },
      },
      ({ run, stage }) => views.activity(run, stage, caller.user),
    )
  })
}
