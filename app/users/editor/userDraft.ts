/*
 * Prepares the form for adding or editing a user. `openDraft` loads the latest version, the group
 * and the role lists together, hands a draft to the editor, and after saving calls `done` with the
 * stored user and the roles gained. The given `Editable` supplies the API calls and decides which
 * group's modules limit the roles.
 */
import type { Group, User } from '@/core/organisation/records'
import type { UserDraft } from '@/core/organisation/UsersService'
import type { Role } from '@/core/records'
import type { Editable } from './people'
import { useEditor } from '@/core/dialogs/useEditor'
import { findNew } from '@/core/forms/findNew'
import { allRows } from '@/core/server/allRows'
import * as enumsService from '@/core/organisation/enumsService'
import { getOwnGroupInfo } from '@/core/organisation/GroupService'
import { getGroupById } from '@/core/organisation/ManagementService'
import { reported } from '@/core/server/server'
import { update } from '@/core/session/vrkAuthenticationService'
import { setCurrent } from '@/core/texts/translationsService'
import { offeredRoles, withRoles } from './rolesAndTags'

/** An edited user; the lists are always defined. */
type Draft = UserDraft & Required<Pick<User, 'vrkRoles' | 'categories'>>

export interface Answer {
  user: User
  /** Roles that were added. */
  newRoles: Role[]
}

/** The group whose modules determine the available roles; empty if roles can't be chosen. */
async function groupOf({ kind, groupId }: Editable): Promise<Partial<Group>> {
  if (kind === 'own') return getOwnGroupInfo()
  return kind === 'group' ? getGroupById(groupId!) : {}
}

/** Adds the default role, for pages where roles can't be chosen. */
function withDefaultRole(draft: Draft, { defaultRole }: Editable): Draft {
  // Roles that are already there take precedence. The default role is added through `withRoles`,
  // so its tag comes with it.
  if (draft.vrkRoles.length || !defaultRole) return draft
  return {
    ...draft,
    ...withRoles(
      draft,
      enumsService.getAllRoles().filter(role => role.code === defaultRole),
    ),
  }
}

/** Loads the data for the form: the latest version of the user, and the available roles. */
export async function openDraft(people: Editable, user: User | undefined, done: (answer: Answer) => void) {
  // Gives undefined without a request when a user is being added.
  const read = async () => user && people.getUser(user.vrkId)
  const draftOf = (stored?: User): Draft =>
    withDefaultRole({ ...stored, vrkRoles: stored?.vrkRoles ?? [], categories: stored?.categories ?? [] }, people)

  // The search goes through the pages of users with the draft's surname, and finds nothing where
  // `getUsers` is missing. The second function returns a copy without the passwords and leaves the
  // draft as it is.
  const find = findNew(
    async ({ surname }: Draft) => (people.getUsers ? allRows(page => people.getUsers!({ ...page, search: surname }, {})) : []),
    draft => ({ ...draft, password: undefined, passwordConfirmation: undefined }),
  )

  // `ready` has to finish before `draftOf` runs, since the role lists are then read without
  // waiting.
  const [stored, group] = await Promise.all([read(), groupOf(people), enumsService.ready()])
  const before = stored?.vrkRoles ?? []

  const editor = useEditor(
    draftOf(stored),
    now => {
      // The address doubles as the login name, so both get the same trimmed text.
      const email = now.email?.trim()
      return people.saveUser({ ...now, email, username: email })
    },
    saved => {
      // Only the own profile touches the session. The language is switched before `done` is
      // called, while the session's update runs on its own and a failure goes to `reported`.
      if (people.kind === 'self') {
        if (saved.language) setCurrent(saved.language)
        update().catch(reported)
      }
      done({ user: saved, newRoles: saved.vrkRoles.filter(role => !before.some(({ id }) => id === role.id)) })
    },
    user ? { reread: async () => draftOf(await read()) } : { find },
  )

  // Where no group was loaded, `group` is empty: no modules count as enabled and `noOperators` is
  // true.
  return {
    editor,
    roles: offeredRoles(people.kind === 'group' ? enumsService.getUserRoles() : enumsService.getRoles(), group.modules ?? {}),
    locked: before.filter(role => role.editable === false),
    noOperators: !group.internalMaintenanceService,
  }
}
