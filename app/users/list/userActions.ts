/*
 * Builds the menu for one user and carries out its actions. The `user` ref is the shared state:
 * actions replace its value with the new version, and the computed menu follows, for example from
 * `deactivate` to `activate`. The kind of page and the viewer's role decide which sections appear.
 */
import type { User } from '@/core/organisation/records'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { People } from '../editor/people'
import { computed, type Ref } from 'vue'
import { confirm, confirmLightly } from '@/core/dialogs/confirm'
import { unlockUser } from '@/core/organisation/UsersService'
import { isSuperAdmin } from '@/core/session/authUserUtils'
import { t } from '@/core/texts/translationsService'
import * as associateItemModal from '@/items/associateItemModal'
import { open as changePassword } from '../changePasswordModal'
import { edit } from '../userModal'

/** Id of the customer whose users are shown, if any. */
export const customerOf = ({ kind, groupId }: People) => (kind === 'customer' ? groupId : undefined)

/** Menu actions of a user; `reload` reloads the page. */
export function userActions(user: Ref<User>, people: People, reload: () => unknown) {
  async function editUser() {
    const answer = await edit(user.value, people)
    if (!answer) return
    // Stored before the next dialog opens, so the saved changes stay visible even if that one ends
    // without an answer.
    user.value = answer.user
    // New roles lead straight on to the choice of items for them. Super administrators skip this,
    // just as their menu has no item actions.
    if (answer.newRoles.length && !isSuperAdmin()) {
      user.value = (await associateItemModal.edit(answer.user, customerOf(people), answer.newRoles)) ?? user.value
    }
  }

  async function associateItem() {
    // Without an answer the dialog leaves the user as it was.
    user.value = (await associateItemModal.edit(user.value, customerOf(people))) ?? user.value
  }

  async function setActive(active: boolean) {
    // The request is passed as a function, so that it belongs to the confirmation and isn't sent
    // before it.
    const isDone = await confirm(t(active ? 'activate_user_question' : 'deactivate_user_question'), () =>
      active ? people.enableUser(user.value) : people.disableUser(user.value),
    )
    if (!isDone) return
    // The state is set here from `active`, so the menu changes at once and doesn't wait for
    // `reload`.
    user.value = { ...user.value, accountDeactivated: !active }
    reload()
  }

  async function unlock() {
    // Takes the user's `id`, whereas enabling and disabling go through the functions of `people`.
    if (await confirmLightly(t('unlock_user_question'), () => unlockUser(user.value.id)))
      user.value = { ...user.value, accountLocked: false }
  }

  return computed<Action[]>(() => {
    const { accountDeactivated, accountLocked } = user.value
    const ofItems: Action[] = [
      { label: 'associate_item', icon: 'fa-archive', run: associateItem, separated: true },
      { label: 'show_associated_item', icon: 'fa-eye', run: () => associateItemModal.show(user.value) },
    ]
    const ofAccount: Action[] = [
      accountDeactivated
        ? { label: 'activate', icon: 'fa-check', run: () => setActive(true), separated: true }
        : { label: 'deactivate', icon: 'fa-ban', run: () => setActive(false), separated: true },
      ...(accountLocked ? [{ label: 'unlock', icon: 'fa-unlock', run: unlock }] : []),
    ]
    // The first two actions are offered for each user. A super administrator looking at other
    // super administrators sees nothing else, even if the account is locked.
    return [
      { label: 'edit_user', icon: 'fa-pencil', run: editUser },
      { label: 'change_password', icon: 'fa-key', run: () => changePassword(user.value) },
      ...(isSuperAdmin() ? [] : ofItems),
      ...(people.kind === 'superAdmins' ? [] : ofAccount),
    ]
  })
}
