import { userTypes } from '../../app/core/constants.ts'
import { requireFilled } from '../core/forms.ts'
import { ofOwnGroup, resource } from '../core/resource.ts'
import type { Service } from '../server.ts'

/** Telemetry maps: images of a plant with sensor values placed on them. */
export const telemetryMaps: Service = ({ at, records }) => {
  resource(at('vorkanta-telemetry'), 'telemetryMaps', records.telMaps, {
    view: map => map,
    read({ body }) {
      requireFilled(body, { name: 'name', imageId: 'background_image' })
      return {
        name: body.text('name').trim(),
        description: body.text('description') || null,
        imageId: body.number('imageId'),
        json: body.whole('json'),
      }
    },
    readers: [userTypes.TEL_MANAGER, userTypes.TEL_READER],
    writers: [userTypes.TEL_MANAGER],
    shared: ofOwnGroup,
    search: ({ name, description }) => [name, description],
    sort: ({ name }) => name,
  })
}
