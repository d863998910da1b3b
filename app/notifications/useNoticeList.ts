import type { Notification } from './records'
import { computed, onScopeDispose, shallowRef } from 'vue'
import { useList } from '@/core/list/useList'
import { ignored } from '@/core/log'
import { reported } from '@/core/server/server'
import * as NotificationService from './NotificationService'

const pageSize = 10
/** Notices that come within this many milliseconds are dealt with together. */
const calm = 300

/** The list under the bell while it is open: pages of the server, and on top whatever arrives. */
export function useNoticeList() {
  const list = useList({
    async ask({ pag, lim }) {
      const answer = await NotificationService.getNotifications(pag, lim)
      answer.results.filter(({ read }) => !read).forEach(NotificationService.decreaseUnreadNumber)
      NotificationService.refreshNotificationNumber().catch(ignored)
      return answer
    },
    rowsPerPage: pageSize,
    growsBy: notice => notice.id,
  })

  /** What the last page told when a row was dropped for a new one, so that there are others again. */
  const outdated = shallowRef<typeof list.paging>()
  const hasMore = computed(() => {
    const { paging } = list
    return paging !== undefined && (paging.lastResult < paging.numResults || paging === outdated.value)
  })

  const arrived = new Set<Notification['id']>()
  let marking: ReturnType<typeof setTimeout> | undefined
  NotificationService.onNotification(notice => {
    if (!list.rows || list.loading) return
    const others = list.rows.filter(({ id }) => id !== notice.id)
    // Full pages stay full, so that the next one follows on from them.
    if (others.length === list.rows.length && others.length && others.length % pageSize === 0) {
      others.pop()
      outdated.value = list.paging
    }
    list.rows = [notice, ...others]
    arrived.add(notice.id)
    marking ??= setTimeout(markAsRead, calm)
  })

  /** The server counts a notice as read once it has been asked for, alone or in a page. */
  function markAsRead() {
    const ids = [...arrived]
    arrived.clear()
    marking = undefined
    if (ids.length <= pageSize) ids.forEach(id => void NotificationService.getNotification(id).catch(ignored))
    else list.refresh()
  }
  onScopeDispose(() => clearTimeout(marking))

  const isMarking = shallowRef(false)
  async function setAllAsRead() {
    isMarking.value = true
    try {
      await NotificationService.readAll()
      list.rows = list.rows?.map(notice => ({ ...notice, read: true }))
    } catch (error) {
      reported(error)
    } finally {
      isMarking.value = false
    }
  }

  return { list, hasMore, isMarking, setAllAsRead }
}
