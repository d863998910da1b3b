import type { ServerError } from './server'
import { deviceUtil } from '@/device/device'
import { dialogs } from '../dialogs/dialogs'
import { checkUser, isSignedOut } from '../session/shownUser'
import { getUser, invalidateUser } from '../session/storedSession'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'

export function errorToast({ body }: Pick<ServerError, 'body'>) {
  showToast('error', body?.message ?? t('generic_error'), body?.code === undefined ? undefined : `${t('code')} ${body.code}`)
}

const isSessionOver = ({ status, body }: ServerError) => status === 401 && (body?.code === 11 || body?.code === 12)

/** Answers a failed request the same way for every screen; `token` is the one that the request carried. */
export function refuse(failure: ServerError, token: string | undefined) {
  const { status, body } = failure
  if (isSessionOver(failure)) {
    // A late refusal of a token that has been replaced says nothing about the session of now; nor does what a covered page asks by itself.
    if (token !== getUser()?.accessToken || isSignedOut.value) return
    invalidateUser()
    // What was typed there would be lost.
    if (dialogs.some(({ isOpen }) => isOpen)) checkUser()
    else location.reload()
  }
  else if (status === 400 && body?.code === 141) {
    void deviceUtil.alert({ message: t('notification_has_failed') }).then(() => location.reload())
  }
  else if (![400, 404].includes(status) || body?.message) {
    errorToast(failure)
  }
}
