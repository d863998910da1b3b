import type { Image } from '../../app/core/organisation/records.ts'
import { qrPicture } from '../documents/qrCode.ts'
import { qrSheet } from '../documents/qrSheet.ts'
import type { Fields } from '../fields.ts'
import { qrCodeIdOf, qrTextOf } from '../itemViews.ts'
import type { Sent } from '../records.ts'
import { refuse } from '../refusal.ts'
import { groupAsked, ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'
import { skuQrCodeIdOf, skuQrTextOf } from '../skuViews.ts'

const largest = 10_485_760

const qrFile = (text: string) => ({ name: 'qr-code.svg', type: 'image/svg+xml', data: qrPicture(text) })

function sheetFile(codes: { name: string, code: string }[], query: Fields) {
  const centimetres = Math.min(13, Math.max(1, query.number('dim') ?? 1))
  return { name: 'qr-code.pdf', type: 'application/pdf', data: qrSheet(codes, centimetres * 10, query.flag('marker') ?? false) }
}

export const images: Service = ({ at, records }) => {
  const { get, post } = at('vorkanta-core')
  const { images, items, skus } = records

  post('images/upload', ({ files: [file] }): Sent<Image> => {
    if (!file?.type.startsWith('image/')) {
      return refuse(400, 70, { en: 'This is not a picture.', it: 'Il file non è un’immagine.' })
    }
    if (file.data.length > largest) refuse(400, 71, { en: 'The picture is too large.', it: 'L’immagine è troppo grande.' })
    return { id: images.add(file).id }
  })

  get('images/:id/file', ({ params }) => {
    const item = items.find(Number(params.id) - qrCodeIdOf(0))
    const sku = skus.find(Number(params.id) - skuQrCodeIdOf(0))
    if (item) return qrFile(qrTextOf(records, item))
    return sku ? qrFile(skuQrTextOf(records, sku)) : images.get(params.id)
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
