/*
 * Mounts a minimal Vue app with Quasar and a hash router. `BareShell` is the parent route of both
 * pages, so `#/users` opens `BareUsers` within it, without passing through `home`.
 */
import { Quasar } from 'quasar'
import { createApp, h } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import BareHome from './BareHome.vue'
import BareShell from './BareShell.vue'
import BareUsers from './BareUsers.vue'
import 'quasar/src/css/index.sass'

const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    {
      path: '/',
      component: BareShell,
      children: [
        { path: 'home', component: BareHome },
        { path: 'users', component: BareUsers },
      ],
    },
  ],
})
createApp({ render: () => h(RouterView) })
  .use(Quasar, {})
  .use(router)
  .mount('#app')
