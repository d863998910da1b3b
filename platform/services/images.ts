import type { Image } from '../../app/core/organisation/records.ts'
import { qrPicture } from '../documents/qrCode.ts'
import { qrSheet } from '../documents/qrSheet.ts'
import { qrCodeIdOf, qrTextOf } from '../itemViews.ts'
import type { Sent } from '../records.ts'
import { refuse } from '../refusal.ts'
import { groupAsked } from '../rights.ts'
import type { Service } from '../server.ts'

const largest = 10_485_760

export const images: Service = ({ at, records }) => {
  const { get, post } = at('vorkanta-core')
  const { images, items } = records

  post('images/upload', ({ files: [file] }): Sent<Image> => {
    if (!file?.type.startsWith('image/')) {
      return refuse(400, 70, { en: 'This is not a picture.', it: 'Il file non è un’immagine.' })
    }
    if (file.data.length > largest) refuse(400, 71, { en: 'The picture is too large.', it: 'L’immagine è troppo grande.' })
    return { id: images.add(file).id }
  })

  get('images/:id/file', ({ params }) => {
    const item = items.find(Number(params.id) - qrCodeIdOf(0))
    return item ? { name: 'qr-code.svg', type: 'image/svg+xml', data: qrPicture(qrTextOf(records, item)) } : images.get(params.id)
  })

  get('qrCodes', ({ caller, query }) => {
    const group = groupAsked(records, caller, query.text('groupId'))
    const chosen = query.flag('all')
      ? items.where(item => item.groupId === group.id)
      : query.texts('itemId').map(items.get)
    chosen.forEach(item => groupAsked(records, caller, String(item.groupId)))
    const codes = chosen.map(item => ({ name: item.name, code: qrTextOf(records, item) }))
    const centimetres = Math.min(13, Math.max(1, query.number('dim') ?? 1))
    return { name: 'qr-code.pdf', type: 'application/pdf', data: qrSheet(codes, centimetres * 10, query.flag('marker') ?? false) }
  })
}
