import { userTypes } from '../../app/core/constants.ts'
import type { Image } from '../../app/core/organisation/records.ts'
import { qrPicture } from '../documents/qrCode.ts'
import { qrSheet } from '../documents/qrSheet.ts'
import type { Fields } from '../fields.ts'
import { qrCodeIdOf, qrTextOf } from '../itemViews.ts'
import type { FileRecord, Sent } from '../records.ts'
import { refuse, refuseAsMissing } from '../refusal.ts'
import { groupAsked, isServedBy, mayActAs, mayRead, ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../sessions.ts'
import { skuQrCodeIdOf, skuQrTextOf } from '../skuViews.ts'

const { SALES_AGENT, TEL_MANAGER, TEL_READER } = userTypes
const largest = 10_485_760

const qrFile = (text: string) => ({ name: 'qr-code.svg', type: 'image/svg+xml', data: qrPicture(text) })

function sheetFile(codes: { name: string, code: string }[], query: Fields) {
  const centimetres = Math.min(13, Math.max(1, query.number('dim') ?? 1))
  return { name: 'qr-code.pdf', type: 'application/pdf', data: qrSheet(codes, centimetres * 10, query.flag('marker') ?? false) }
}

export const images: Service = ({ at, records }) => {
  const { get, post } = at('vorkanta-core')
  const { contacts, groups, images, items, products, skus, telMaps, users } = records

  /** The groups whose records show a picture. */
  function ownersOf({ id, groupId }: FileRecord) {
    const shownBy = [
      ...groups.where(({ imageId }) => imageId === id).map(group => group.id),
      ...[users, items].flatMap(rows => [...rows].flatMap(row => row.imageId === id ? row.groupId : [])),
      ...[contacts, products].flatMap(rows => [...rows].flatMap(row => row.mainImageId === id ? row.groupId : [])),
      ...skus.where(({ imageIds }) => imageIds.includes(id)).map(sku => sku.groupId),
    ]
    return shownBy.length ? shownBy : [groupId]
  }

  /** Suppliers and their customers work on the same requests, and see each other's people and machines; a plant's map is for telemetry alone. */
  function mayShow(caller: Caller, image: FileRecord) {
    const map = telMaps.first(({ imageId }) => imageId === image.id)
    if (map) return map.groupId === caller.group.id && mayActAs(caller, TEL_MANAGER, TEL_READER)
    return caller.role === SALES_AGENT || ownersOf(image).map(groups.get).some(group => mayRead(caller, group) || isServedBy(caller.group, group))
  }

  post('images/upload', ({ caller, files: [file] }): Sent<Image> => {
    if (!file?.type.startsWith('image/')) {
      return refuse(400, 70, { en: 'This is not a picture.', it: 'Il file non è un’immagine.' })
    }
    if (file.data.length > largest) refuse(400, 71, { en: 'The picture is too large.', it: 'L’immagine è troppo grande.' })
    return { id: images.add({ ...file, groupId: caller.group.id }).id }
  })

  get('images/:id/file', ({ caller, params }) => {
    const item = items.find(Number(params.id) - qrCodeIdOf(0))
    const sku = skus.find(Number(params.id) - skuQrCodeIdOf(0))
    if (item) return groupAsked(records, caller, String(item.groupId)) && qrFile(qrTextOf(records, item))
    if (sku) return qrFile(skuQrTextOf(records, ownRecord(caller, skus, sku.id)))
    const image = images.get(params.id)
    return mayShow(caller, image) ? image : refuseAsMissing()
  })

  get('qrCodes', ({ caller, query }) => {
    const group = groupAsked(records, caller, query.text('groupId'))
    const chosen = query.flag('all')
      ? items.where(item => item.groupId === group.id)
      : query.texts('itemId').map(items.get)
    chosen.forEach(item => groupAsked(records, caller, String(item.groupId)))
    return sheetFile(chosen.map(item => ({ name: item.name, code: qrTextOf(records, item) })), query)
  })

  at('vorkanta-sku').get('qrCodes', ({ caller, query }) => {
    const chosen = query.flag('all')
      ? skus.where(sku => sku.groupId === caller.group.id)
      : query.texts('skuId').map(id => ownRecord(caller, skus, id))
    return sheetFile(chosen.map(sku => ({ name: sku.code, code: skuQrTextOf(records, sku) })), query)
  })
}
