import { config } from '@vue/test-utils'
import { t } from '@/core/translationsService'

config.global.mocks = { $t: t }
