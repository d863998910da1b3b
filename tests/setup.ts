import { config, enableAutoUnmount } from '@vue/test-utils'
import { afterEach } from 'vitest'
import { appConfig } from '@/core/settings'
import { t } from '../app/core/texts/translationsService'

appConfig.debug = false
config.global.mocks = { $t: t }
// A component that stays mounted keeps timers, which fail once a test file has ended and `document` is gone.
enableAutoUnmount(afterEach)
