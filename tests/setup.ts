import { config } from '@vue/test-utils'
import { appConfig } from '@/core/settings'
import { t } from '../app/core/texts/translationsService'

appConfig.debug = false
config.global.mocks = { $t: t }
