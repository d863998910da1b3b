import { createApp } from 'vue'
import ArPage from './ArPage.vue'
import './page.css'
import { applyContentPolicy } from './contentPolicy'
import { readQuery } from './query'
import { setLanguage } from './texts'

const query = readQuery(location.search)
applyContentPolicy(query.ServerPath)
setLanguage(query['Accept-Language'])
createApp(ArPage, { query }).mount('#page')
