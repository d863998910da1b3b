/*
 * Serves the licence texts, registers devices by their token and takes support requests from
 * admins, which are stored as tickets once the required fields are filled.
 */
import { licences } from '../demo/licences.ts'
import { requireFilled } from '../core/forms.ts'
import { isAdmin, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'

export const help: Service = ({ at, program, records: { tickets, devices } }) => {
  const auth = at('q6e-auth-web')

  auth.get('licenses', ({ language }) => ({ text: licences(language, program) }))

  auth.post('devices', ({ caller, body }) => {
    const token = body.text('token')
    // A known token gives back its stored device unchanged, so registering twice adds no second
    // record.
    return devices.first(device => device.token === token) ?? devices.add({ userId: caller.user.id, token })
  })

  at('vorkanta-core').post('support', ({ caller, body }) => {
    requireRight(isAdmin(caller))
    requireFilled(body, { module: 'module', summary: 'title', description: 'description' })
    return tickets.add({
      userId: caller.user.id,
      module: body.text('module'),
      summary: body.text('summary'),
      description: body.text('description'),
    })
  })
}
