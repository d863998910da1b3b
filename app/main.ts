import { Quasar } from 'quasar'
import { createApp } from 'vue'
import { ignored } from '@/core/log'
import { fetchView, homePage, startRouter } from '@/core/pages/router'
import { addModule, getPage } from '@/core/pages/SideMenuService'
import { applyContentPolicy } from '@/core/server/contentPolicy'
import { reported } from '@/core/server/server'
import { startSession } from '@/core/session/authenticationService'
import { isLoggedUser } from '@/core/session/authUserUtils'
import { update } from '@/core/session/vrkAuthenticationService'
import { loadTexts, startTexts, t } from '@/core/texts/translationsService'
import App from './App.vue'
import { guardDoubleClicks } from './core/doubleClicks'
import { iconMapFn } from './core/icons/registry'
import { appConfig, readSettings } from './core/settings'
import { handleUncaught } from './core/uncaught'
import { corePages } from './corePages'
import { appModules } from './modules'
import { startDevice } from './startDevice'
import StartFailure from './StartFailure.vue'
import './core/icons/startIcons'
import './styles/quasar.sass'
import './styles/fonts.css'
import './styles/base.css'

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof t
  }
}

async function start() {
  // Whatever is wrong with the settings is told in the user's language.
  await readSettings().finally(() => startTexts({ en: () => import('./texts.en'), it: () => import('./texts.it') }))
  applyContentPolicy(appConfig)

  // Everything else of a signed-in user's start goes on while the profile is on its way.
  startSession()
  if (isLoggedUser()) update().catch(reported)

  for (const module of [...appModules, corePages]) addModule(module)
  const router = startRouter({
    main: () => import('@/shell/MainShell.vue'),
    super: () => import('@/shell/SuperShell.vue'),
  })
  if (isLoggedUser()) {
    loadTexts().catch(ignored)
    const page = getPage(router.resolve(location.hash.slice(1) || '/').name)
    fetchView(router, page?.shell ? page.name : homePage().name)
  }
  startDevice()
  guardDoubleClicks()

  // In the phone app the system's bars and its back key are left to the app itself (`capacitor.config.json`, `startDevice.ts`).
  const capacitor = { backButton: false, androidStatusBarPadding: false, iosStatusBarPadding: false }
  const app = createApp(App).use(Quasar, { config: { capacitor } }).use(router)
  handleUncaught(app)
  app.config.globalProperties.$t = t
  app.config.globalProperties.$q.iconMapFn = iconMapFn
  app.mount('#app')
  await router.isReady().catch((error: unknown) => {
    app.unmount()
    throw error
  })
}

start().catch((error: unknown) => {
  console.error(error)
  const failure = createApp(StartFailure, { error })
  failure.config.globalProperties.$t = t
  failure.mount('#app')
})
