import { join } from 'node:path'

export const ROOT = join(import.meta.dirname, '..')
export const BUILT_PORTAL = join(ROOT, 'dist', 'portal')
export const BUILT_DESKTOP = join(ROOT, 'dist', 'desktop')
