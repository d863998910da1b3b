/*
 * Builds the menu of a SKU and carries out what is chosen there. Editing, deleting and switching a
 * SKU on or off each wait for a dialog and report through `Told` only if it ended with a result,
 * so the caller changes nothing after a cancel. All entries but the QR code need the `ADMIN`
 * permission.
 */
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { Sku } from '../records'
import { confirm } from '@/core/dialogs/confirm'
import { holds } from '@/core/session/permissions'
import { t } from '@/core/texts/translationsService'
import * as downloadQrcodeModal from '../downloadQrcodeModal'
import * as associateLineToSkuModal from './associateLineToSkuModal'
import * as skuModal from './skuModal'
import { deleteSkuById, disableSku, enableSku } from './SkuService'

interface Told {
  /** Called with the saved SKU. */
  change: (sku: Sku) => unknown
  /**
   * Called without the SKU, after a confirmed deletion.
   */
  remove: () => unknown
}

/**
 * Shared by the SKU editor and the dialog for its lines: both resolve with the saved SKU, or with
 * undefined if there is nothing to report.
 */
async function edit(sku: Sku, open: (sku: Sku) => Promise<Sku | undefined>, { change }: Told) {
  const saved = await open(sku)
  if (saved) change(saved)
}

async function remove({ id }: Sku, told: Told) {
  if (await confirm(t('delete_sku_question'), () => deleteSkuById(id))) told.remove()
}

/**
 * Reports a copy with the new flag and leaves `sku` as it was. The menu has to be built again from
 * that copy to offer the opposite action.
 */
async function setActive(sku: Sku, active: boolean, { change }: Told) {
  const [question, send] = active ? (['activate_sku_question', enableSku] as const) : (['deactivate_sku_question', disableSku] as const)
  if (await confirm(t(question), () => send(sku.id))) change({ ...sku, active })
}

/** Menu actions of a SKU; `withLines` adds the one for its lines. */
export function skuActions(sku: Sku, told: Told, withLines = false): Action[] {
  // Empty without the permission; the QR code entry then comes first and needs no separator.
  const forAdmins: Action[] = holds('ADMIN')
    ? [
        { label: 'edit_sku', icon: 'fa-pencil', run: () => edit(sku, skuModal.edit, told) },
        { label: 'delete_sku', icon: 'fa-trash', run: () => remove(sku, told) },
        sku.active
          ? { label: 'deactivate', icon: 'fa-ban', run: () => setActive(sku, false, told) }
          : { label: 'activate', icon: 'fa-check', run: () => setActive(sku, true, told) },
        ...(withLines
          ? [
              { label: 'associate_lines', icon: 'fa-road', run: () => edit(sku, associateLineToSkuModal.edit, told), separated: true },
              { label: 'show_associated_lines', icon: 'fa-eye', run: () => associateLineToSkuModal.show(sku) },
            ]
          : []),
      ]
    : []
  return [
    ...forAdmins,
    { label: 'download_qr_code', icon: 'fa-qrcode', run: () => downloadQrcodeModal.openSku(sku), separated: forAdmins.length > 0 },
  ]
}
