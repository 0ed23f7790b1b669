import type { BrowserWindow } from 'electron'
import { themePalette } from '#core/theme/themes.ts'
import type { ThemeMode } from './bridge-contract.ts'

export const CHROME_HEIGHT = 48
export const BACKGROUNDS = { light: '#ffffff', dark: '#17191f' }

/** One pixel less than the title bar, so that its bottom border is also visible below the window buttons. */
const height = CHROME_HEIGHT - 1
const OVERLAYS = {
  light: { color: themePalette('brivok').surface, symbolColor: '#1f2230', height },
  dark: { color: themePalette('dark').surface, symbolColor: themePalette('dark').ink, height },
}

/** Returns the colors and the height of the window buttons, which Windows adds to the title bar. */
export const overlayFor = (mode: ThemeMode) => ({ ...OVERLAYS[mode] })

export function parseThemeMode(value: unknown): ThemeMode {
  if (value !== 'light' && value !== 'dark') throw new Error('Tema no disponible.')
  return value
}

export function applyWindowAppearance(window: BrowserWindow, mode: ThemeMode) {
  window.setBackgroundColor(BACKGROUNDS[mode])
  try {
    window.setTitleBarOverlay(overlayFor(mode))
  } catch {
    // Ignore the error, because not every platform supports window buttons as an overlay.
  }
}
