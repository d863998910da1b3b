import type { Notification } from './records'
import { onScopeDispose, shallowReactive } from 'vue'
import { latestOnly } from '@/core/server/latestOnly'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { takeBack } from '@/core/toasts/toasts'
import * as NotificationService from './NotificationService'

const pageSize = 10
/** Notices that come within this many milliseconds are dealt with together. */
const calm = 300

interface NoticeList {
  notices: Notification[]
  isOpen: boolean
  isLoading: boolean
  hasFailed: boolean
  hasMore: boolean
  isMarking: boolean
}

/** The list under the bell: pages of the server, and on top whatever arrives while it is open. */
export function useNoticeList() {
  const list: NoticeList = shallowReactive({
    notices: [],
    isOpen: false,
    isLoading: false,
    hasFailed: false,
    hasMore: false,
    isMarking: false,
  })
  const ask = latestOnly(NotificationService.getNotifications)
  let page = 0
  const arrived = new Set<Notification['id']>()
  let marking: ReturnType<typeof setTimeout> | undefined

  async function loadNext() {
    Object.assign(list, { isLoading: true, hasFailed: false })
    try {
      const answer = await ask(page + 1, pageSize)
      if (!answer) return
      page++
      const {
        results,
        paginationInfo: { numResults, lastResult },
      } = answer
      results.filter(({ read }) => !read).forEach(NotificationService.decreaseUnreadNumber)
      void NotificationService.refreshNotificationNumber()
      // A notice that came during the request has moved the others on: the last one listed may come again.
      const listed = new Set(list.notices.map(({ id }) => id))
      list.notices = [...list.notices, ...results.filter(({ id }) => !listed.has(id))]
      Object.assign(list, { hasMore: numResults !== lastResult, isLoading: false })
    } catch (error) {
      Object.assign(list, { hasFailed: true, isLoading: false })
      reported(error)
    }
  }

  function open() {
    takeBack(t('new_notification'))
    page = 0
    Object.assign(list, { notices: [], isOpen: true })
    return loadNext()
  }

  async function setAllAsRead() {
    list.isMarking = true
    try {
      await NotificationService.readAll()
      list.notices = list.notices.map(notice => ({ ...notice, read: true }))
    } catch (error) {
      reported(error)
    } finally {
      list.isMarking = false
    }
  }

  NotificationService.onNotification(notice => {
    if (!list.isOpen || list.isLoading) return
    const others = list.notices.filter(({ id }) => id !== notice.id)
    // Full pages stay full, so that the next one follows on from them.
    if (others.length === list.notices.length && others.length && others.length % pageSize === 0) {
      others.pop()
      list.hasMore = true
    }
    list.notices = [notice, ...others]
    arrived.add(notice.id)
    marking ??= setTimeout(markAsRead, calm)
  })
  NotificationService.onGap(() => {
    if (list.isOpen) void open()
  })

  /** The server counts a notice as read once it has been asked for, alone or in a page. */
  function markAsRead() {
    const ids = [...arrived]
    arrived.clear()
    marking = undefined
    if (ids.length <= pageSize) ids.forEach(id => void NotificationService.getNotification(id).catch(reported))
    else if (list.isOpen) void open()
  }
  onScopeDispose(() => clearTimeout(marking))

  return { list, open, loadNext, setAllAsRead }
}
