import type { Notification, NotificationId, NotificationPayload } from './records'
import soundAddress from '../../assets/audio/notification.mp3'
import { onScopeDispose, shallowRef } from 'vue'
import { ignored } from '@/core/log'
import { latestOnly } from '@/core/server/latestOnly'
import { getResourcePath } from '@/core/server/restUtils'
import { get, getIfAny, getPage, post } from '@/core/server/server'
import { isSignedOut } from '@/core/session/shownUser'
import { t } from '@/core/texts/translationsService'
import { showToast, takeBack } from '@/core/toasts/toasts'
import { handlerOf } from './handlers'
import { isNotification, readNotification } from './records'

export async function getNotifications(pag: number, lim: number) {
  const answer = await getPage<Notification>(getResourcePath('notifications'), { pag, lim })
  return { ...answer, results: answer.results.filter(isNotification) }
}
export const getNotification = (id: NotificationId) => get<Notification>(getResourcePath('notifications/:id'), { id })

const unread = shallowRef(0)
export const getUnreadNotificationNumber = () => unread.value
export const decreaseUnreadNumber = () => void unread.value--

const askUnreadNumber = latestOnly(async () => {
  const answer = await getIfAny<{ unreadNotificationsNumber?: number }>(getResourcePath('notifications/unreadNumber'))
  return answer?.unreadNotificationsNumber ?? 0
})

export async function refreshNotificationNumber(): Promise<number> {
  const before = unread.value
  const answer = await askUnreadNumber()
  // The answer may lack a notice that has come meanwhile.
  if (answer !== undefined && unread.value !== before) return refreshNotificationNumber()
  return (unread.value = answer ?? unread.value)
}

export async function readAll() {
  const before = unread.value
  await post(getResourcePath('notifications/readAll'))
  // A notice that has come meanwhile may still be unread.
  const isChanged = unread.value !== before
  unread.value = 0
  if (isChanged) refreshNotificationNumber().catch(ignored)
}

export const notificationAction = (notice: Notification) => handlerOf(notice)?.action(notice)
export const notificationIcon = (notice: Notification) => handlerOf(notice)?.icon(notice)
/** Component that shows the text of a notice, with the prop `notice`. */
export const notificationMessage = (notice: Notification) => handlerOf(notice)?.message

let sound: HTMLAudioElement | undefined

function playSound() {
  sound ??= new Audio(soundAddress)
  sound.play().catch((error: unknown) => console.warn('Autoplay Policy error!', error))
}

interface Listener {
  heard: (notice: Notification, payload: NotificationPayload) => void
  missed: () => void
}
const listeners = new Set<Listener>()

/**
 * Calls `heard` for every notice, even if the user isn't alerted, and `missed` when some may have been sent before the program
 * could hear them, until the component is unmounted.
 */
export function onNotification(heard: Listener['heard'], missed: Listener['missed']) {
  const listener = { heard, missed }
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}

/** Brings everything up to date that notices concern. */
export function catchUp() {
  for (const { missed } of listeners) missed()
  refreshNotificationNumber().catch(ignored)
}

/** Called for every notice, from Firebase (phone) or MQTT (browser). */
export function newNotificationEvent(payload: NotificationPayload) {
  const notice = readNotification(payload)
  if (!notice || isSignedOut.value) return
  if (handlerOf(notice)?.showAlert(notice)) {
    unread.value++
    // Replaces the previous message, so that they don't accumulate.
    takeBack(t('new_notification'))
    showToast('info', t('new_notification'))
  }
  playSound()
  for (const { heard } of listeners) heard(notice, payload)
}
