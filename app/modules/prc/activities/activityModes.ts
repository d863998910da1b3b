/*
 * Chooses the icon, text and tone that show the state of an activity, based on the group it is
 * listed in.
 */
import type { Activity } from '../orders/records'

/** The group that an activity is listed in. */
export type ActivityPlace = 'active' | 'notActive' | 'notRunnable' | 'finished'

const modes = {
  finished: { icon: 'fa-check', text: 'user_COMPLETED', tone: 'good' },
  active: { icon: 'fa-thumbs-up', text: 'user_IN_PROGRESS', tone: 'info' },
  paused: { icon: 'fa-ellipsis-h', text: 'user_PAUSED', tone: 'off' },
  notActive: { icon: 'fa-ticket', text: 'user_INACTIVE', tone: 'off' },
  notRunnable: { icon: 'fa-ban', text: 'user_NOT-RUNNABLE', tone: 'warn' },
} as const

/**
 * A pause counts only in the group `active`; a paused activity listed in `finished` still gets
 * `user_COMPLETED`.
 */
export const modeOf = ({ paused }: Pick<Activity, 'paused'>, place: ActivityPlace) => modes[place === 'active' && paused ? 'paused' : place]
