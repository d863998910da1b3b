import { pageOf } from '../core/collection.ts'
import { brokerAccount, noticeView } from '../core/notices.ts'
import { refuseAsMissing } from '../core/refusal.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'

export const notifications: Service = ({ at, records: { notices } }) => {
  const { get, post } = at('vorkanta-core')
  const noticesOf = ({ user }: Caller) => notices.where(notice => notice.userId === user.id)

  get('topics', ({ caller }) => brokerAccount(caller.user))

  // Listing notices marks them as read.
  get('notifications', ({ caller, query }) => {
    const page = pageOf(noticesOf(caller).reverse(), query, {}, notice => ({ notice, view: noticeView(notice) }))
    page.results.forEach(({ notice }) => {
      notice.read = true
    })
    return { ...page, results: page.results.map(({ view }) => view) }
  })

  get('notifications/unreadNumber', ({ caller }) => ({
    unreadNotificationsNumber: noticesOf(caller).filter(notice => !notice.read).length,
  }))

  post('notifications/readAll', ({ caller }) =>
    noticesOf(caller).forEach(notice => {
      notice.read = true
    }),
  )

  get('notifications/:id', ({ caller, params }) => {
    const notice = noticesOf(caller).find(entry => String(entry.id) === params.id) ?? refuseAsMissing()
    const view = noticeView(notice)
    notice.read = true
    return view
  })
}
