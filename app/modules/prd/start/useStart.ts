import type { Sku } from '@/items/records'
import type { NewProductionInstance, ProductionInstance, ProductionLine } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { reactive, shallowRef } from 'vue'
import { type Editor, useEditor } from '@/core/dialogs/useEditor'
import { type Loaded, useLoad } from '@/core/server/useLoad'
import { findNew } from '@/core/forms/findNew'
import { isModuleActiveForUser } from '@/core/session/authUserUtils'
import { getSkuById } from '@/items/sku/SkuService'
import { limitConcurrency } from '@/items/trees/limitConcurrency'
import { searchProducts } from '../../wrh/WrhWarehousesService'
import { getLineById, getNewInstance, startNewInstance } from '../ProductionService'
import { bookPicks } from './bookPicks'
import { clearPicks, type Material, materialOf, movementsOf } from './picks'
import { type ReplacedLimits, enteredValues, applyDefaults, applySkuLimits, applySkuDefaults, withoutValues } from './proposal'
import { reportConflict } from './reportConflict'

interface Proposal {
  /** The server's proposal. */
  initial: NewProductionInstance
  editor: Editor<NewProductionInstance>
  replacedLimits: ReplacedLimits
}

/** The state of the start dialog: first a template is selected, then a SKU and its materials. */
export interface Start {
  readonly template: ProductionTemplate | null
  /** What the server proposes for the template. */
  readonly proposal: Loaded<Proposal>
  /** The bill of materials of the selected SKU. */
  readonly materials: Loaded<Material[]>
  /** Whether the last step, with warehouses and materials, is shown. Once shown it stays. */
  readonly hasStockStep: boolean
  choose: (template: ProductionTemplate) => void
  clearTemplate: () => void
  /** Resolves when the SKU's limits are loaded. */
  selectSku: (sku?: Sku | null) => Promise<void>
  clearPicks: () => void
}

/** `done` gets the started production, or undefined if another user was faster. */
export function useStart({ id: lineId }: Pick<ProductionLine, 'id'>, done: (started?: ProductionInstance) => void): Start {
  const canMove = () => isModuleActiveForUser('WRH')
  const needsStock = shallowRef(false)

  /** After a lost response: returns the line's production if it has the same SKU. */
  async function findRunning({ sku }: NewProductionInstance) {
    const { currentProductionInstance: running } = await getLineById(lineId)
    return running && running.sku?.id === sku?.id ? [running] : []
  }

  /** Also called after a lost response, when the production was found. */
  async function finish({ rawMaterialsWarehouse }: NewProductionInstance, started?: ProductionInstance) {
    if (started && materials.value?.length)
      await bookPicks(started.id, movementsOf(materials.value, rawMaterialsWarehouse, started.startTime))
    done(started)
  }

  async function findMaterials({ id }: Sku, { rawMaterialsWarehouse }: NewProductionInstance): Promise<Material[]> {
    const { bom } = await getSkuById(id)
    if (bom && rawMaterialsWarehouse) needsStock.value = true
    const { run } = limitConcurrency(6)
    // Without the warehouse module there is no stock to choose from.
    return reactive(
      await Promise.all(
        (bom?.items ?? []).map(async item =>
          materialOf(item, canMove() ? (await run(() => searchProducts({}, { code: item.product.code }))).results : []),
        ),
      ),
    )
  }

  async function propose({ id }: ProductionTemplate): Promise<Proposal> {
    const initial = withoutValues(await getNewInstance(id, lineId))
    const editor: Editor<NewProductionInstance> = useEditor(
      initial,
      draft => reportConflict(startNewInstance(draft)),
      started => finish(editor.draft, started),
      { find: findNew(findRunning, ({ name, processOrder, ...draft }) => ({ name, processOrder, ...enteredValues(draft) })) },
    )
    return { initial, editor, replacedLimits: new Map() }
  }

  const template = shallowRef<ProductionTemplate | null>(null)
  const proposal = useLoad(propose, { of: () => template.value })
  const draft = () => proposal.value?.editor.draft
  const materials = useLoad(sku => findMaterials(sku, draft()!), { of: () => draft()?.sku ?? null })

  return {
    proposal,
    materials,
    get template() {
      return template.value
    },
    get hasStockStep() {
      return canMove() || needsStock.value
    },

    choose: chosen => void (template.value = chosen),
    clearTemplate: () => void (template.value = null),

    async selectSku(sku) {
      const {
        initial,
        editor: { draft },
        replacedLimits,
      } = proposal.value!
      draft.sku = sku ?? null
      if (!sku) return applyDefaults(draft, initial)
      applySkuDefaults(draft, sku, lineId)
      await applySkuLimits(sku, draft, replacedLimits)
    },

    clearPicks: () => clearPicks(materials.value ?? []),
  }
}
