/*
 * Takes a content update from the check to the restart and keeps the user informed. findUpdate
 * configures and fetches, and turns rejections of these steps into 'failed'. Its result decides
 * whether runUpdate ends, sends the user to the app store or installs. A failed check only goes to
 * the debug output, whereas a failed installation is shown to the user and tried again.
 */
import { deviceUtil } from '../device'

/** Steps of an update. They reject on failures that aren't among their results. */
export interface ContentUpdates {
  configure: (addresses: { descriptorUrl: string; serverPath: string }) => Promise<'configured' | 'contentNotInstalled'>
  fetch: () => Promise<'downloaded' | 'nothingToUpdate' | 'buildTooLow' | 'noLocalDescriptor'>
  install: () => Promise<'installed' | 'nothingToInstall'>
}

export interface UpdateCheck {
  t: (key: string) => string
  debug: (...message: unknown[]) => void
  descriptorUrl: string
  serverPath: string
  playStoreUrl: string
  appStoreUrl: string
  /** Whether the login waits for the check. Later, a working user isn't interrupted by updates. */
  isAwaited: () => boolean
}

export async function runUpdate(check: UpdateCheck): Promise<'finished' | 'failed' | 'waitingForStore'> {
  const updates = await deviceUtil.contentUpdates()
  const found = await findUpdate(updates, check)
  if (found === 'failed') return 'failed'
  if (found === 'buildTooLow') {
    await sendToStore(check)
    return 'waitingForStore'
  }
  // The two other results, 'nothingToUpdate' and 'noLocalDescriptor', need no action and count as
  // finished.
  if (found === 'downloaded') await install(updates, check)
  return 'finished'
}

async function findUpdate(updates: ContentUpdates, { debug, descriptorUrl, serverPath }: UpdateCheck) {
  const configure = () => {
    debug('Check at url:', descriptorUrl)
    return updates.configure({ descriptorUrl, serverPath })
  }
  try {
    // Configures again after a second for as long as the content isn't installed, without a limit
    // on the attempts. Other failures leave the loop through the catch.
    while ((await configure()) === 'contentNotInstalled') {
      await new Promise(resolve => setTimeout(resolve, 1000))
      debug('Assets folder in not yet installed. Retry...')
    }
  } catch (error) {
    debug('Failed to setup plugin! Code:', codeOf(error))
    return 'failed'
  }
  try {
    // The await matters: without it, a rejection would pass this catch and reach the caller of
    // findUpdate.
    return await updates.fetch()
  } catch (error) {
    debug('Failed to download update from the server. Code:', codeOf(error))
    return 'failed'
  }
}

/** The spinner stays until the app has been updated and restarted. */
async function sendToStore({ t, playStoreUrl, appStoreUrl }: UpdateCheck) {
  await deviceUtil.alert({ title: t('update_available'), message: t('store_update_msg') })
  deviceUtil.openLink(deviceUtil.isAndroid ? playStoreUrl : appStoreUrl)
  deviceUtil.busy(t('waiting_for_update'))
}

async function install(updates: ContentUpdates, { t }: UpdateCheck) {
  await deviceUtil.alert({ title: t('update_available'), message: t('update_available_msg') })
  for (;;) {
    const spinner = deviceUtil.busy(t('update_in_progress'))
    // Turns success into undefined and a rejection into its code, so that the spinner is hidden in
    // both cases before anything else is shown.
    const failure = await updates.install().then(() => undefined, codeOf)
    spinner.hide()
    if (failure === undefined) return
    await deviceUtil.alert({ title: t('update_failed'), message: t('error_with_code') + failure, button: t('retry') })
  }
}

function codeOf(error: unknown): string {
  const { code, message } = error as { code?: string; message?: string }
  // Prefers the code of a plugin error, then the message of an ordinary one. A rejected string has
  // neither, and is used as it is.
  return code ?? message ?? String(error)
}
