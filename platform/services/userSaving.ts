import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Fields } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import type { GroupRecord, Records, UserRecord } from '../records.ts'
import { refuse, refuseForm } from '../core/refusal.ts'
import { requireRight } from '../core/rights.ts'
import { openWorkOf } from '../organisation/openWork.ts'
import { isRoleCode } from '../organisation/roles.ts'
import { tagIdsIn } from '../organisation/tags.ts'
import { newPassword } from './passwords.ts'

const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)

/** Only administrators of the platform may assign these roles. */
const platformStaff: string[] = [userTypes.SUPER_ADMIN, userTypes.SALES_AGENT]

export function userSaving(records: Records) {
  const { users, categories, items } = records
  const openWork = openWorkOf(records)

  function personalData(body: Fields, user?: UserRecord) {
    const email = body.text('email').trim()
    const owner = users.first(entry => entry.email.toLowerCase() === email.toLowerCase())
    requireFilled(body, { firstName: 'firstname', surname: 'surname', email: 'email' })
    if (!isEmail(email)) refuseForm({ email: [{ en: 'This is not an e-mail address.', it: 'Indirizzo e-mail non valido.' }] })
    if (owner && owner !== user) refuseForm({ email: [{ en: 'This e-mail is already in use.', it: 'Questa e-mail è già in uso.' }] })
    return {
      firstName: body.text('firstName').trim(),
      surname: body.text('surname').trim(),
      email,
      languageId: body.record('language').text('id') || user?.languageId || 'en',
      imageId: body.number('imageId'),
    }
  }

  function rolesIn(body: Fields, byStaff: boolean, user?: UserRecord) {
    const codes: RoleCode[] = body
      .records('vrkRoles')
      .map(role => role.text('code'))
      .filter(isRoleCode)
      .filter(code => code !== userTypes.USER)
    requireRight(byStaff || !codes.some(code => platformStaff.includes(code)))
    if (user && openWork(user).some(({ role }) => !codes.includes(role))) {
      refuse(400, 51, {
        en: 'The user still has open work in a role that you want to remove.',
        it: 'L’utente ha ancora attività aperte in un ruolo che vuoi rimuovere.',
      })
    }
    return codes
  }

  /** The ids of the user's tags. Those that belong to a role aren't stored, since they follow from the role. */
  const categoriesIn = (body: Fields, groupId: number) =>
    tagIdsIn(
      categories,
      groupId,
      body.records('categories').filter(tag => !isRoleCode(tag.text('description').trim())),
    )

  return {
    own: (user: UserRecord, body: Fields) => Object.assign(user, personalData(body, user)),

    /** Updates a user, or creates a new one when none is given. */
    save(body: Fields, group: GroupRecord, user?: UserRecord, byStaff = false) {
      const changes = { ...personalData(body, user), roles: rolesIn(body, byStaff, user) }
      const saved = user ?? users.add({ groupId: group.id, password: newPassword(body) })
      for (const item of items) {
        item.associations = item.associations.filter(({ userId, role }) => userId !== saved.id || changes.roles.includes(role))
      }
      return Object.assign(saved, changes, { categoryIds: categoriesIn(body, saved.groupId) })
    },
  }
}
