import { afterAll } from 'vitest'
import { keepBrowserOpen } from './browser.ts'

// One Chromium serves all stories of a file.
afterAll(keepBrowserOpen())
