import { desktopBridge } from '../desktopBridge.ts'
import { type Theme, type ThemePalette, themeById, themePalette } from './themes.ts'

const THEME_FIELDS: Record<string, keyof Theme | keyof ThemePalette> = {
  '--color-accent': 'accent',
  '--color-accent-soft': 'accentSoft',
  '--color-soft': 'soft',
  '--color-line': 'line',
  '--color-action': 'action',
  '--color-action-hover': 'actionHover',
  '--theme-sidebar': 'sidebar',
  '--theme-topbar': 'topbar',
  '--color-canvas': 'canvas',
  '--color-surface': 'surface',
  '--color-ink': 'ink',
  '--color-muted': 'muted',
  '--color-accent-foreground': 'accentForeground',
  '--color-ok': 'ok',
  '--color-ok-soft': 'okSoft',
  '--color-bad': 'bad',
  '--color-bad-soft': 'badSoft',
  '--color-warn': 'warn',
  '--color-warn-soft': 'warnSoft',
}

export const THEME_VARIABLES = Object.keys(THEME_FIELDS)

/** False in Chrome 109 and 110. Without mixed colors, many texts of the dark theme are black. */
const canMixColors = CSS.supports('color', 'color-mix(in srgb, red, red)')

function setDesktopAppearance(mode: 'light' | 'dark') {
  desktopBridge()
    ?.appearance?.(mode)
    .catch(() => {})
}

export function applyTheme(id: unknown, notifyDesktop = true) {
  const theme = themeById(id === 'dark' && !canMixColors ? 'brivok' : id)
  const colors = { ...theme, ...themePalette(theme.id) }
  const root = document.documentElement
  for (const [property, source] of Object.entries(THEME_FIELDS)) root.style.setProperty(property, colors[source])
  root.dataset.brivokTheme = theme.id
  if (notifyDesktop) setDesktopAppearance(theme.id === 'dark' ? 'dark' : 'light')
}

/** Restores the stylesheet's own colors, which the pages without a session use. */
export function removeTheme() {
  const root = document.documentElement
  for (const property of THEME_VARIABLES) root.style.removeProperty(property)
  delete root.dataset.brivokTheme
  setDesktopAppearance('light')
}
