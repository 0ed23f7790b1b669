import { join } from 'node:path'

// This module is part of the bundle `dist/desktop/main.js`. `scripts/build-desktop.ts` puts the other files beside it.
const resolveBesideBundle = (path: string) => join(import.meta.dirname, path)

export const PORTAL_FOLDER = resolveBesideBundle('../portal')
export const CHROME_PAGE = resolveBesideBundle('window-chrome/index.html')
export const PORTAL_BRIDGE_SCRIPT = resolveBesideBundle('preload.cjs')
export const CHROME_BRIDGE_SCRIPT = resolveBesideBundle('window-preload.cjs')
export const OFFICE_WORKER = resolveBesideBundle('office-worker.cjs')
export const WINDOW_ICON = resolveBesideBundle('icon.png')
export const SETTINGS_FILE = resolveBesideBundle('settings.json')
