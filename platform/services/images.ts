/*
 * Takes in pictures, serves them by id and draws QR codes for items and SKUs, singly as SVG or
 * together as a PDF sheet. QR codes share the id space of the stored images: an id is first tried
 * as the code of an item, then of a SKU, and only then as an uploaded picture, which mayShow has
 * to allow.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { Image } from '../../app/core/organisation/records.ts'
import { platformGroupId } from '../demo/groups.ts'
import { qrPicture } from '../printouts/qrCode.ts'
import { qrSheet } from '../printouts/qrSheet.ts'
import type { Fields } from '../core/fields.ts'
import { qrCodeIdOf, qrTextOf } from '../items/itemViews.ts'
import type { FileRecord, Sent } from '../records.ts'
import { refuse, refuseAsMissing } from '../core/refusal.ts'
import { groupAsked, isServedBy, mayActAs, mayRead, ownRecord } from '../core/rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'
import { skuQrCodeIdOf, skuQrTextOf } from '../items/skuViews.ts'

const { SALES_AGENT, TEL_MANAGER, TEL_READER } = userTypes
const largest = 10_485_760

const qrFile = (text: string) => ({ name: 'qr-code.svg', type: 'image/svg+xml', data: qrPicture(text) })

function sheetFile(codes: { name: string; code: string }[], query: Fields) {
  // The size is held between 1 and 13 centimetres and handed on in millimetres: 20 becomes 130,
  // 2.5 becomes 25, and 0 or no size becomes 10.
  const centimetres = Math.min(13, Math.max(1, query.number('dim') ?? 1))
  return { name: 'qr-code.pdf', type: 'application/pdf', data: qrSheet(codes, centimetres * 10, query.flag('marker') ?? false) }
}

export const images: Service = ({ at, records }) => {
  const { get, post } = at('vorkanta-core')
  const { groups, images, items, skus, telMaps } = records

  /**
   * Suppliers and their customers see each other's images, and everybody sees those that the platform's staff uploaded.
   * The images of telemetry maps are only for the telemetry roles of the group.
   */
  function mayShow(caller: Caller, { id, groupId }: FileRecord) {
    const group = groups.get(groupId)
    const isMap = telMaps.first(map => map.imageId === id && map.groupId === groupId) !== undefined
    // Decided before the wider rules below, so neither suppliers nor customers see a map through
    // them.
    if (isMap) return group === caller.group && mayActAs(caller, TEL_MANAGER, TEL_READER)
    return (
      groupId === platformGroupId
      || mayRead(caller, group)
      || isServedBy(caller.group, group)
      || (caller.role === SALES_AGENT && groups.first(({ imageId }) => imageId === id) !== undefined)
    )
  }

  post('images/upload', ({ caller, files: [file] }): Sent<Image> => {
    // A request without a file ends here too, as its type is undefined.
    if (!file?.type.startsWith('image/')) {
      return refuse(400, 70, { en: 'This is not a picture.', it: 'Il file non è un’immagine.' })
    }
    if (file.data.length > largest) refuse(400, 71, { en: 'The picture is too large.', it: 'L’immagine è troppo grande.' })
    return { id: images.add({ ...file, groupId: caller.group.id }).id }
  })

  get('images/:id/file', ({ caller, params }) => {
    // Subtracting the code id of 0 turns a code id back into an item id: if that were 1000, then
    // 1007 would be item 7. An id outside the range finds no item and falls through.
    const item = items.find(Number(params.id) - qrCodeIdOf(0))
    const sku = skus.find(Number(params.id) - skuQrCodeIdOf(0))
    // groupAsked stands here for its refusal; the group it returns merely lets the picture follow.
    if (item) return groupAsked(records, caller, String(item.groupId)) && qrFile(qrTextOf(records, item))
    if (sku) return qrFile(skuQrTextOf(records, ownRecord(caller, skus, sku.id)))
    const image = images.get(params.id)
    return mayShow(caller, image) ? image : refuseAsMissing()
  })

  get('qrCodes', ({ caller, query }) => {
    const group = groupAsked(records, caller, query.text('groupId'))
    const chosen = query.flag('all') ? items.where(item => item.groupId === group.id) : query.texts('itemId').map(items.get)
    // Chosen ids may name items of other groups than the one asked for, so the caller's access is
    // checked for each item before its name gets onto the sheet.
    chosen.forEach(item => groupAsked(records, caller, String(item.groupId)))
    return sheetFile(
      chosen.map(item => ({ name: item.name, code: qrTextOf(records, item) })),
      query,
    )
  })

  at('vorkanta-sku').get('qrCodes', ({ caller, query }) => {
    // Both branches stay within the caller's group, so no later check is needed as for the items.
    const chosen = query.flag('all')
      ? skus.where(sku => sku.groupId === caller.group.id)
      : query.texts('skuId').map(id => ownRecord(caller, skus, id))
    return sheetFile(
      chosen.map(sku => ({ name: sku.code, code: skuQrTextOf(records, sku) })),
      query,
    )
  })
}
