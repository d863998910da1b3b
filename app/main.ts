import { Quasar } from 'quasar'
import { createApp } from 'vue'
import App from './App.vue'
import { startSession } from './core/authenticationService'
import { isLoggedUser } from './core/authUserUtils'
import { applyContentPolicy } from './core/contentPolicy'
import { iconMapFn } from './core/icons/registry'
import { startRouter } from './core/router'
import { reported } from './core/server'
import { appConfig, readSettings } from './core/settings'
import { addModule } from './core/SideMenuService'
import { startTexts, t } from './core/translationsService'
import { update } from './core/vrkAuthenticationService'
import { corePages } from './corePages'
import { appModules } from './modules'
import { startDevice } from './startDevice'
import StartFailure from './StartFailure.vue'
import './core/icons/startIcons'
import 'quasar/src/css/index.sass'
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

  for (const module of [...appModules, corePages]) addModule(module)
  const router = startRouter({
    main: () => import('./main/MainShell.vue'),
    super: () => import('./super/SuperShell.vue'),
  })

  startSession()
  if (isLoggedUser()) update().catch(reported)
  startDevice()

  const app = createApp(App).use(Quasar, {}).use(router)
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
