// Vega needs literal colors instead of CSS variables, so the chart re-renders when the theme changes.
import type { VisualizationDesign } from '#core/api/visualizationRecords.ts'
import { currentLocale } from '#locale/regions.ts'

export type ChartTheme = 'light' | 'dark'

/**
 * The limit is exclusive: a width of 599 gets a vertical legend in one column, and 600 gets a
 * horizontal one in three.
 */
export const MAX_NARROW_WIDTH = 600

/**
 * Points are outlined with ground, which keeps overlapping points apart as long as it matches the
 * surface behind the transparent chart.
 */
export const THEME_COLORS = {
  light: { ground: 'white', label: '#747381', title: '#55515f', grid: '#eeedf2', header: '#302b3c' },
  dark: { ground: '#20232b', label: '#a9afbc', title: '#eff0f6', grid: '#373c49', header: '#eff0f6' },
}

/**
 * The order matters, because a layer without its own color is drawn with the first one. Exactly
 * one space must separate two colors, because paletteOf splits the text there.
 */
const PALETTES = {
  brand: {
    light: '#2a187c #2a78d6 #eb6834 #1baf7a #eda100 #e87ba4 #008300 #4a3aa7 #e34948 #748097',
    dark: '#c0b5ff #7fb6ff #f2a07a #63d9ab #efc578 #f0a1c0 #8fe0a8 #a99cff #ff8f88 #a3b3c1',
  },
  teal: {
    light: '#087e8b #758591 #b68a36 #6456a5 #b96070 #3b76b3 #80452c #647332 #ab598f #a14545',
    dark: '#55c6d3 #a3b3c1 #e7b86a #b7a5ef #ec99aa #77afe8 #e7ad87 #b5c677 #db9dc4 #e89898',
  },
  warm: {
    light: '#bc7540 #687d62 #536d9d #a45e7a #82828a #258c89 #7042a6 #b33d45 #647332 #9c741d',
    dark: '#efae77 #a5c19a #94b1e6 #db9dc4 #b7b7c5 #58c8bf #b7a5ef #ef959f #b5c677 #dfbc6d',
  },
}

/**
 * The default replaces a missing palette but not null, and an unknown name would fail on split, so
 * the design must be validated before.
 */
export const paletteOf = ({ palette = 'brand' }: VisualizationDesign, theme: ChartTheme) =>
  PALETTES[palette][theme].split(' ')

/** Returns the region's number format. By default, Vega writes "12,000.50", which means twelve in Argentina. */
function vegaNumberLocale() {
  // The sample needs a fraction and enough digits to contain both symbols. Some locales, such as
  // Spanish ones, can write four digits without a separator, but a million has one: 1.000.000,5
  // gives a comma for decimals and a point for thousands.
  const parts = new Intl.NumberFormat(currentLocale()).formatToParts(1_000_000.5)
  const symbolOf = (name: string) => parts.find(({ type }) => type === name)?.value
  // The single 3 repeats, so all groups have three digits. The empty pair puts nothing before or
  // after currency amounts.
  return { decimal: symbolOf('decimal'), thousands: symbolOf('group'), grouping: [3], currency: ['', ''], minus: '-' }
}

/**
 * Sets defaults that a mark or channel can override. The category range colors a nominal color
 * channel that brings no range of its own.
 */
export function buildChartConfig(design: VisualizationDesign, width: number, theme: ChartTheme) {
  const { label, title, grid, header } = THEME_COLORS[theme]
  // Contains only styles, so the null titles of the legend and the header survive when it is
  // spread into them.
  const titles = { titleColor: title, titleFontSize: 11, titleFontWeight: 400 }
  return {
    font: 'Manrope Variable, sans-serif',
    // Do not describe each mark for screen readers. The chart has an accessible name as a whole.
    aria: false,
    locale: { number: vegaNumberLocale() },
    view: { stroke: null },
    axis: {
      ...titles,
      domain: false,
      ticks: false,
      gridColor: grid,
      labelColor: label,
      labelFontSize: 11,
    },
    legend: {
      ...titles,
      title: null,
      orient: 'bottom',
      layout: { direction: width < MAX_NARROW_WIDTH ? 'vertical' : 'horizontal' },
      symbolDirection: 'vertical',
      columns: width < MAX_NARROW_WIDTH ? 1 : 3,
      labelLimit: 240,
      labelFontSize: 12,
      labelColor: title,
      symbolType: 'circle',
      padding: 10,
    },
    range: { category: paletteOf(design, theme) },
    header: { labelFontSize: 13, labelFontWeight: 500, labelColor: header, title: null, ...titles },
  }
}
