// All colors are CSS variables, so that charts follow the light and dark themes without re-rendering.
import { slotHash } from '../hashes.ts'

export const toneColors = {
  violet: 'var(--color-tone-violet)',
  blue: 'var(--color-tone-blue)',
  teal: 'var(--color-tone-teal)',
  rose: 'var(--color-tone-rose)',
  amber: 'var(--color-warn)',
  green: 'var(--color-ok)',
  red: 'var(--color-bad)',
  neutral: 'var(--color-muted)',
}
export type Tone = keyof typeof toneColors

export const chartColors = {
  ink: 'var(--color-ink)',
  muted: 'var(--color-muted)',
  line: 'var(--color-line)',
  accent: 'var(--color-accent)',
  surface: 'var(--color-surface)',
  previous: 'var(--color-chart-previous)',
  blue: 'var(--color-chart-blue)',
  green: 'var(--color-chart-green)',
  amber: 'var(--color-chart-amber)',
  red: 'var(--color-chart-red)',
}

export const PREVIOUS_DASH = '5 5'

export const fixedAccent = 'var(--color-fixed-accent)'

export const seriesPalette = ['blue', 'orange', 'green', 'amber', 'pink', 'forest', 'violet', 'red'].map(
  (name) => `var(--color-chart-${name})`,
)

/** Taxes and fees, each at the index of its color in `seriesPalette`, so that its color is the same in every chart. */
const taxSeriesSlots = [
  'Comisiones (arancel)',
  'Costo financiero',
  'IVA',
  'Ingresos Brutos',
  'SIRTAC',
  'Ganancias',
  'Contracargos y ajustes',
  'Reembolsos y acreditaciones',
]

/**
 * Returns a color for each name. The colors do not depend on the order of the names. Two names have the same color only
 * if there are more names than colors.
 */
export function seriesColors(names: readonly string[]): Map<string, string> {
  const { length } = seriesPalette
  const slots = new Map(taxSeriesSlots.flatMap((name, slot) => (names.includes(name) ? [[name, slot] as const] : [])))
  for (const name of names.toSorted((a, b) => a.localeCompare(b))) {
    if (slots.has(name)) continue
    const taken = new Set(slots.values())
    const own = slotHash(name, length)
    slots.set(name, seriesPalette.map((_, step) => (own + step) % length).find((slot) => !taken.has(slot)) ?? own)
  }
  return new Map([...slots].map(([name, slot]) => [name, seriesPalette[slot] ?? chartColors.accent]))
}
