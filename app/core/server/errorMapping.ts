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

/** Default handling of failed requests: an error toast, or a new login if the session has expired. `token` is the one the request was sent with. */
export function refuse(failure: ServerError, token: string | undefined) {
  const { status, body } = failure
  if (isSessionOver(failure)) {
    // Ignore a 401 if the token has been refreshed since, or if the user is already asked to sign in again.
    if (token !== getUser()?.accessToken || isSignedOut.value) return
    invalidateUser()
    // With a dialog open, a reload would lose what was typed in it.
    if (dialogs.some(({ isOpen }) => isOpen)) checkUser()
    else location.reload()
  } else if (status === 400 && body?.code === 141) {
    void deviceUtil.alert({ message: t('notification_has_failed') }).then(() => location.reload())
  } else if (![400, 404].includes(status) || body?.message) {
    errorToast(failure)
  }
}
