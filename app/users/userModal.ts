import type { User } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'
import { type Editable, ownProfile, type People } from './editor/people'

const openEditor = (people: Editable, user?: User) => openDialog(() => import('./editor/UserDialog.vue'), { people, user })

/** Edits a user, or creates one; the result also contains the added roles. */
export const edit = (user: User | undefined, people: People) => openEditor(people, user)

export const editLoggedUser = async (profile: User) => (await openEditor(ownProfile, profile))?.user
