import { join } from 'node:path'

export const ROOT = join(import.meta.dirname, '..')
export const BUILT_PORTAL = join(ROOT, 'dist', 'portal')
export const BUILT_DESKTOP = join(ROOT, 'dist', 'desktop')
/** The font of the interface, for pages without the portal's styles. */
export const FONT_FILE = join(ROOT, 'node_modules/@fontsource-variable/manrope/files/manrope-latin-wght-normal.woff2')
