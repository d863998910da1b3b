import type { User } from '@/core/organisation/records'

/** A person chosen for some work; whoever was there before may carry more. */
export interface SelectedUser {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>
  currentlyInvolved?: boolean
  /** When the person began. */
  since?: number | null
}

/** Those of the people who aren't chosen yet, as entries to add. */
export const newAmong = (users: readonly User[], selected: readonly SelectedUser[]): SelectedUser[] =>
  users.filter(({ vrkId }) => !selected.some(({ user }) => user.vrkId === vrkId)).map(user => ({ user, currentlyInvolved: true }))
