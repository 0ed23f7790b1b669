import { join } from 'node:path'

// This module is part of the bundle `dist/desktop/main.js`. `scripts/build-desktop.ts` puts the other files beside it.
const besideBundle = (path: string) => join(import.meta.dirname, path)

export const PORTAL_FOLDER = besideBundle('../portal')
export const CHROME_PAGE = besideBundle('window-chrome/index.html')
export const PORTAL_BRIDGE_SCRIPT = besideBundle('preload.cjs')
export const CHROME_BRIDGE_SCRIPT = besideBundle('window-preload.cjs')
export const OFFICE_WORKER = besideBundle('office-worker.cjs')
export const WINDOW_ICON = besideBundle('icon.png')
export const SETTINGS_FILE = besideBundle('settings.json')
