import type { Sku } from '@/items/records'
import type { NewProductionInstance, ProductionInstance, ProductionLine } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { reactive, shallowReactive, shallowRef } from 'vue'
import { type Editor, useEditor } from '@/core/dialogs/useEditor'
import { type Loaded, useLaterLoads } from '@/core/server/useLoad'
import { findNew } from '@/core/forms/findNew'
import { isModuleActiveForUser } from '@/core/session/authUserUtils'
import { getSkuById } from '@/items/sku/SkuService'
import { limitConcurrency } from '@/items/trees/limitConcurrency'
import { searchProducts } from '../../wrh/WrhWarehousesService'
import { getLineById, getNewInstance, startNewInstance } from '../ProductionService'
import { bookPicks } from './bookPicks'
import { clearPicks, type Material, materialOf, movementsOf } from './picks'
import { type ReplacedLimits, settledOf, takeDefaults, takeLimitsOf, takeSkuDefaults, withoutValues } from './proposal'
import { unlessOvertaken } from './unlessOvertaken'

interface Proposal {
  /** As the server sent it. */
  initial: NewProductionInstance
  editor: Editor<NewProductionInstance>
  replacedLimits: ReplacedLimits
}

/** What becomes a production: of a template, then of a SKU, with the materials that it takes. */
export interface Start {
  template?: ProductionTemplate
  /** Made anew with each choice of a template, like the materials with each SKU: a late answer finds nobody. */
  proposal?: Loaded<Proposal>
  materials?: Loaded<Material[]>
  /** Whether warehouses are settled in a last step; it doesn't go again. */
  readonly hasStockStep: boolean
  choose: (template: ProductionTemplate) => void
  giveUp: () => void
  /** Is done when the SKU's limits are there. */
  takeSku: (sku?: Sku | null) => Promise<void>
  clearPicks: () => void
}

/** `done` gets what runs then, or nothing when somebody else was faster. */
export function useStart({ id: lineId }: Pick<ProductionLine, 'id'>, done: (started?: ProductionInstance) => void): Start {
  const canMove = () => isModuleActiveForUser('WRH')
  const needsStock = shallowRef(false)

  /** What runs on the line, if it may be what was sent. */
  async function findRunning({ sku }: NewProductionInstance) {
    const { currentProductionInstance: running } = await getLineById(lineId)
    return running && running.sku?.id === sku?.id ? [running] : []
  }

  /** Also for a start whose response was lost. */
  async function finish({ rawMaterialsWarehouse }: NewProductionInstance, started?: ProductionInstance) {
    const materials = start.materials?.value
    if (started && materials?.length) await bookPicks(started.id, movementsOf(materials, rawMaterialsWarehouse, started.startTime))
    done(started)
  }

  async function findMaterials({ id }: Sku, { rawMaterialsWarehouse }: NewProductionInstance): Promise<Material[]> {
    const { bom } = await getSkuById(id)
    if (bom && rawMaterialsWarehouse) needsStock.value = true
    const { run } = limitConcurrency(6)
    // Without the warehouses there is nothing to pick from.
    return reactive(
      await Promise.all(
        (bom?.items ?? []).map(async item =>
          materialOf(item, canMove() ? (await run(() => searchProducts({}, { code: item.product.code }))).results : []),
        ),
      ),
    )
  }

  const loadOnce = useLaterLoads()
  const start: Start = shallowReactive({
    get hasStockStep() {
      return canMove() || needsStock.value
    },

    choose(template) {
      start.template = template
      start.proposal = loadOnce(async () => {
        const initial = withoutValues(await getNewInstance(template.id, lineId))
        const editor: Editor<NewProductionInstance> = useEditor(
          initial,
          draft => unlessOvertaken(startNewInstance(draft)),
          started => finish(editor.draft, started),
          { find: findNew(findRunning, ({ name, processOrder, ...draft }) => ({ name, processOrder, ...settledOf(draft) })) },
        )
        return { initial, editor, replacedLimits: new Map() }
      })
    },

    giveUp: () => void Object.assign(start, { template: undefined, proposal: undefined, materials: undefined }),

    async takeSku(sku) {
      const {
        initial,
        editor: { draft },
        replacedLimits,
      } = start.proposal!.value!
      draft.sku = sku ?? null
      start.materials = undefined
      if (!sku) return takeDefaults(draft, initial)
      takeSkuDefaults(draft, sku, lineId)
      start.materials = loadOnce(() => findMaterials(sku, draft))
      await takeLimitsOf(sku, draft, replacedLimits)
    },

    clearPicks: () => clearPicks(start.materials?.value ?? []),
  })
  return start
}
