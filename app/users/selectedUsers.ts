import type { User } from '@/core/organisation/records'

/** A user selected for some work. Existing entries can have more properties. */
export interface SelectedUser {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>
  currentlyInvolved?: boolean
  /** When the user started. */
  since?: number | null
}

/** Entries for the users who aren't selected yet. */
export const newAmong = (users: readonly User[], selected: readonly SelectedUser[]): SelectedUser[] =>
  users.filter(({ vrkId }) => !selected.some(({ user }) => user.vrkId === vrkId)).map(user => ({ user, currentlyInvolved: true }))
