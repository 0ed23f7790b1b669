import type { WebContents } from 'electron'
import { clamp } from '#base/values.ts'

const STEP = 0.5
const MAX_LEVEL = 3

/** Enlarges a page by so many steps; none of them gives it its own size back. */
export function zoom(page: WebContents | undefined, steps: -1 | 0 | 1) {
  page?.setZoomLevel(steps && clamp(page.getZoomLevel() + steps * STEP, -MAX_LEVEL, MAX_LEVEL))
}
