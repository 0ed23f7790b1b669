import type { BrowserWindow, NativeImage, Size } from 'electron'
import { asRecord } from '#base/values.ts'

const MAX_PENDING = 99
const DOT_SIZE = 32
const OUTER_RADIUS = DOT_SIZE / 2 - 1
const INNER_RADIUS = OUTER_RADIUS - 0.12 * DOT_SIZE
// Colors as the bitmap stores them: blue, green, red, alpha.
const RED = [38, 38, 220, 255]
const WHITE = [255, 255, 255, 255]

type Taskbar = Pick<BrowserWindow, 'isDestroyed' | 'isFocused' | 'setOverlayIcon' | 'flashFrame'>

/** Returns how many answers the user has not seen, as the page reported it. Throws if that is not a valid number. */
export function normalizeAttention(value: unknown): number {
  const { pending } = asRecord(value)
  if (typeof pending === 'number' && Number.isInteger(pending) && pending >= 0 && pending <= MAX_PENDING) return pending
  throw new Error('Aviso no válido.')
}

/** Returns the bitmap of a red dot in a white ring. */
function dotBitmap(): Buffer {
  const bitmap = Buffer.alloc(DOT_SIZE * DOT_SIZE * 4)
  const center = (DOT_SIZE - 1) / 2
  for (let pixel = 0; pixel < DOT_SIZE * DOT_SIZE; pixel += 1) {
    const distance = Math.hypot((pixel % DOT_SIZE) - center, Math.floor(pixel / DOT_SIZE) - center)
    if (distance <= OUTER_RADIUS) bitmap.set(distance > INNER_RADIUS ? WHITE : RED, pixel * 4)
  }
  return bitmap
}

/** Marks the taskbar button with a red dot while there are answers that the user has not seen. */
export function createAttention(images: { createFromBitmap(bitmap: Buffer, size: Size): NativeImage }) {
  let dot: NativeImage | undefined

  // Only Windows has overlay icons; on other systems Electron ignores this call.
  function clear(window: Taskbar) {
    window.setOverlayIcon(null, '')
    window.flashFrame(false)
  }

  function set(window: Taskbar | undefined, count: number) {
    if (!window || window.isDestroyed()) return
    if (count === 0 || window.isFocused()) return clear(window)
    dot ??= images.createFromBitmap(dotBitmap(), { width: DOT_SIZE, height: DOT_SIZE })
    window.setOverlayIcon(dot, count === 1 ? '1 respuesta lista' : `${count} respuestas listas`)
    window.flashFrame(true)
  }

  return { set, clear }
}
