import { readFileSync, writeFileSync } from 'node:fs'
import type { BrowserWindow, Rectangle, Size } from 'electron'
import { asNumber, asRecord } from '#base/values.ts'

export const DEFAULT_SIZE = { width: 1280, height: 880 }
export const MIN_SIZE = { width: 800, height: 600 }
const MAX_SIZE = 20_000
/** How much of the window must be visible so that the user can move it. */
const MIN_VISIBLE = { width: 160, height: 60 }
const SAVE_DELAY_MS = 400

type WindowState = { x: number | null; y: number | null; width: number; height: number; maximized: boolean }

function parsePixels(value: unknown): number | null {
  const number = asNumber(value)
  return number !== undefined && Math.abs(number) <= 2 * MAX_SIZE ? Math.round(number) : null
}

const isSizeAtLeast = (size: Size, min: Size) => size.width >= min.width && size.height >= min.height

export function sanitizeState(value: unknown): WindowState | undefined {
  const stored = asRecord(value)
  const size = { width: parsePixels(stored.width) ?? 0, height: parsePixels(stored.height) ?? 0 }
  if (!isSizeAtLeast(size, MIN_SIZE) || Math.max(size.width, size.height) > MAX_SIZE) return undefined
  return { x: parsePixels(stored.x), y: parsePixels(stored.y), ...size, maximized: stored.maximized === true }
}

export function loadState(file: string): WindowState | undefined {
  try {
    return sanitizeState(JSON.parse(readFileSync(file, 'utf8')))
  } catch {
    return undefined
  }
}

/** Returns whether the state was saved. Synchronous, because the last save happens while the program quits. */
export function saveState(file: string, value: unknown): boolean {
  const state = sanitizeState(value)
  if (!state) return false
  try {
    writeFileSync(file, JSON.stringify(state))
    return true
  } catch {
    return false
  }
}

function getOverlapSize(a: Rectangle, b: Rectangle): Size {
  return {
    width: Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x),
    height: Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y),
  }
}

function findAreaShowingMostOf(bounds: Rectangle, workAreas: Rectangle[]): Rectangle | undefined {
  return workAreas
    .map((area) => ({ area, shown: getOverlapSize(bounds, area) }))
    .filter(({ shown }) => isSizeAtLeast(shown, MIN_VISIBLE))
    .sort((a, b) => b.shown.width * b.shown.height - a.shown.width * a.shown.height)[0]?.area
}

function shrinkToFit(area: Size, { width, height }: Size): Size {
  return { width: Math.min(width, area.width), height: Math.min(height, area.height) }
}

function centerInArea(area: Rectangle, wanted: Size): Rectangle {
  const size = shrinkToFit(area, wanted)
  const x = Math.round(area.x + (area.width - size.width) / 2)
  const y = Math.round(area.y + (area.height - size.height) / 2)
  return { x, y, ...size }
}

/**
 * Returns where to open the window: at its saved position if enough of that is still on a display, and otherwise in the
 * middle of the primary display.
 */
export function resolveBounds(saved: unknown, workAreas: Rectangle[], primary: Rectangle) {
  const { x, y, maximized, ...size } = sanitizeState(saved) ?? { x: null, y: null, ...DEFAULT_SIZE, maximized: false }
  if (x !== null && y !== null) {
    const area = findAreaShowingMostOf({ x, y, ...size }, workAreas)
    if (area) return { bounds: { x, y, ...shrinkToFit(area, size) }, maximized }
  }
  return { bounds: centerInArea(primary, size), maximized }
}

export function trackWindowState(window: BrowserWindow, file: string) {
  let timer: NodeJS.Timeout | undefined
  function flush() {
    clearTimeout(timer)
    if (window.isDestroyed() || window.isMinimized() || window.isFullScreen()) return
    saveState(file, { ...window.getNormalBounds(), maximized: window.isMaximized() })
  }
  function saveSoon() {
    clearTimeout(timer)
    timer = setTimeout(flush, SAVE_DELAY_MS)
  }
  window.on('move', saveSoon).on('resize', saveSoon).on('maximize', saveSoon).on('unmaximize', saveSoon)
  window.on('close', flush)
  return { flush }
}
