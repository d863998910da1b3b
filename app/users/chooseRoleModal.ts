import type { Role } from '@/core/records'
import { chooseOne } from '@/core/dialogs/choiceModal'
import { usertype } from '@/core/texts/usertype'

/** Asks in which role the user wants to open a page. */
export const open = (roles: readonly Role[]) =>
  chooseOne(roles, { title: 'choose_role', message: 'choose_role_msg', labels: roles.map(({ code }) => usertype(code)) })
