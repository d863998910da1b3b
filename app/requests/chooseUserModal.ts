import type { RequestParticipant } from './records'
import { chooseOne } from '@/core/dialogs/choiceModal'
import { fullName } from '@/core/organisation/fullName'
import { usertype } from '@/core/texts/usertype'

/** Asks which of several users to call. */
export const open = async (receivers: readonly Required<RequestParticipant>[]) =>
  (
    await chooseOne(receivers, {
      title: 'choose_user',
      message: 'choose_user_msg',
      labels: receivers.map(({ user, role }) => `${fullName(user)} · ${usertype(role.code, true).toUpperCase()}`),
    })
  )?.user
