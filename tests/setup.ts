import { config } from '@vue/test-utils'
import { appConfig } from '@/core/settings'
import { t } from '@/core/translationsService'

appConfig.debug = false
config.global.mocks = { $t: t }
