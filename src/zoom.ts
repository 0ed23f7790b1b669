import type { WebContents } from 'electron'
import { clamp } from '#base/values.ts'

const STEP = 0.5
const MAX_LEVEL = 3

/** Changes a page's zoom by one step; 0 restores the original size. */
export function zoom(page: WebContents | undefined, steps: -1 | 0 | 1) {
  page?.setZoomLevel(steps && clamp(page.getZoomLevel() + steps * STEP, -MAX_LEVEL, MAX_LEVEL))
}
