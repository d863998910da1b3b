import type { ServerError } from './server'
import { deviceUtil } from '@/device/device'
import { dialogs } from '../dialogs/dialogs'
import { checkUser, isSignedOut } from '../session/shownUser'
import { getUser, invalidateUser } from '../session/storedSession'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'

/** Error toast for a failed request. It goes when the request is sent again. */
export function errorToast({ body, request }: Pick<ServerError, 'body' | 'request'>) {
  showToast('error', body?.message || t('generic_error'), body?.code === undefined ? undefined : `${t('code')} ${body.code}`, { request })
}

export const isSessionOver = ({ status, body }: ServerError) => status === 401 && (body?.code === 11 || body?.code === 12)
const areNoticesLost = ({ status, body }: ServerError) => status === 400 && body?.code === 141

/** Whether the user has heard of this failure from `refuse`. */
export const isRefused = (failure: ServerError) => isSessionOver(failure) || areNoticesLost(failure)

/** What every failed request leads to: a new login if the session has expired. `token` is the one the request was sent with. */
export function refuse(failure: ServerError, token: string | undefined) {
  if (isSessionOver(failure)) {
    // Ignore a 401 if the token has been refreshed since, or if the user is already asked to sign in again.
    if (token !== getUser()?.accessToken || isSignedOut.value) return
    invalidateUser()
    // With a dialog open, a reload would lose what was typed in it.
    if (dialogs.some(({ isOpen }) => isOpen)) checkUser()
    else location.reload()
  } else if (areNoticesLost(failure)) {
    void deviceUtil.alert({ message: t('notification_has_failed') }).then(() => location.reload())
  }
}
