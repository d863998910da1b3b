import type { Notification } from './records'
import { computed, onScopeDispose, shallowRef } from 'vue'
import { useList } from '@/core/list/useList'
import { ignored } from '@/core/log'
import { reported } from '@/core/server/server'
import * as NotificationService from './NotificationService'

const pageSize = 10
/** Notices that arrive within this time (in milliseconds) are marked as read together. */
const markingDelay = 300

/** The list of notices, loaded in pages; new ones are added at the top. */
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

  /** Paging information that became outdated because a row was dropped, so there are more rows than it says. */
  const outdated = shallowRef<typeof list.paging>()
  const hasMore = computed(() => {
    const { paging } = list
    return paging !== undefined && (paging.lastResult < paging.numResults || paging === outdated.value)
  })

  const arrived = new Set<Notification['id']>()
  let marking: ReturnType<typeof setTimeout> | undefined
  function add(notice: Notification) {
    // Asks again, as the answer under way may lack it.
    if (!list.rows || list.loading) return list.refresh()
    const others = list.rows.filter(({ id }) => id !== notice.id)
    // Drops the last row to keep the number of rows a multiple of the page size, so that the next page has no gap.
    if (others.length === list.rows.length && others.length && others.length % pageSize === 0) {
      others.pop()
      outdated.value = list.paging
    }
    list.rows = [notice, ...others]
    arrived.add(notice.id)
    marking ??= setTimeout(markAsRead, markingDelay)
  }
  NotificationService.onNotification(add, list.refresh)

  /** The server marks a notice as read when it is requested, by itself or in a page. */
  function markAsRead() {
    const ids = [...arrived]
    arrived.clear()
    marking = undefined
    if (ids.length > pageSize) return list.refresh()
    Promise.all(ids.map(NotificationService.getNotification)).then(NotificationService.refreshNotificationNumber).catch(ignored)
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
