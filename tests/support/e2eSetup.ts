import { afterAll } from 'vitest'
import { keepBrowserOpen } from './browser.ts'

// All tests of a file share one Chromium.
afterAll(keepBrowserOpen())
