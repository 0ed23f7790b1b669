// All are variables of the theme, so a chart follows light and dark without being drawn again.
import { slotHash } from '../revisions.ts'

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

/** By its place among a chart's pieces: the first is plain, and neighbours always differ. */
const TEXTURES = ['', 'texture-hatched', 'texture-lined', 'texture-dotted']
export const textureOf = (index: number) => TEXTURES[index % TEXTURES.length]

/** The same for lines, which are too thin for a texture. */
const DASHES = [undefined, '9 4', '2 3', '9 3 2 3']
export const dashOf = (index: number) => DASHES[index % DASHES.length]
export const PREVIOUS_DASH = '5 5'

export const totalColor = 'var(--color-chart-total)'

export const seriesPalette = ['blue', 'orange', 'green', 'amber', 'pink', 'forest', 'violet', 'red'].map(
  (name) => `var(--color-chart-${name})`,
)

/** By slot: a tax or a fee has one colour in every chart. */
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

/** A name's colour does not depend on the order of the names, and differs from the others' while slots are free. */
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
