import { afterAll } from 'vitest'
import { holdBrowser } from './browser.ts'

// One Chromium serves all stories of a file.
afterAll(holdBrowser())
