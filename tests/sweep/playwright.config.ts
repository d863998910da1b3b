import { defineConfig } from '@playwright/test'
import config from '../../playwright.config.ts'

/** It grows with every page, so it isn't part of the tests. */
export default defineConfig(config, { testDir: '.', testMatch: 'sweep.ts', retries: 0 })
