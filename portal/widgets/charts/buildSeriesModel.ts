// Computes what a series chart shows, from its data and the user's choices.
import { joinWithDots } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import type { Amount, Representation, Series, SeriesDesign } from '#core/api/widgetRecords.ts'
import { sumOf, type ValueFormat } from '../valueFormats.ts'
import { chartColors, seriesColors } from './colors.ts'

export type SeriesInput = {
  kind: Representation
  /** The keys along the axis, mostly periods. */
  xs: string[]
  series: Series[]
  /** Formats a value as text. */
  fmt: ValueFormat
  stacked?: boolean
  /** The values of the previous period, shown as a dashed line. */
  compare?: Series
  visual?: SeriesDesign
  /** The color of each series, by its index. Only for charts in which colors have a meaning. */
  palette?: string[]
  /** The maximum width of a column in pixels. */
  maxColumnWidth?: number
  /**
   * Whether negative values are losses. Their columns always point down. By default, mostly negative values count as
   * costs, and their columns point up.
   */
  negativeIsLoss?: boolean
}

/** What the user has chosen in the legend and below the chart. */
export type SeriesChoices = {
  hidden: ReadonlySet<string>
  override?: Representation
  peak: boolean
  zoom: boolean
  compared: boolean
}

export const INITIAL_CHOICES: SeriesChoices = { hidden: new Set(), peak: false, zoom: false, compared: true }

/** Whether the amounts are mostly negative. They are probably costs, which are easier to read as rising columns. */
function isMostlyNegative(series: Series[]): boolean {
  const values = series.flatMap(({ valores }) => valores.map((value) => value ?? 0))
  const below = -sumOf(values.filter((value) => value < 0))
  return below > 0 && sumOf(values.filter((value) => value > 0)) <= 0.2 * below
}

function peakIndex(values: Amount[]): number {
  const highest = values.reduce<number>((most, value) => Math.max(most, value ?? -Infinity), -Infinity)
  return values.indexOf(highest)
}

export function buildSeriesModel(
  {
    kind,
    xs,
    series,
    fmt,
    stacked = false,
    compare,
    visual,
    palette,
    maxColumnWidth = 32,
    negativeIsLoss,
  }: SeriesInput,
  view: SeriesChoices,
) {
  const sign = !negativeIsLoss && isMostlyNegative(series) ? -1 : 1
  // `+ 0` converts -0 to 0.
  const applySign = (value: unknown) => (asNumber(value) === undefined ? null : sign * Number(value) + 0)
  const alignValuesToKeys = ({ valores }: Series) => xs.map((_, index) => applySign(valores[index]))
  /** Formats a value as it was before the chart inverted its sign. */
  const formatOriginalValue: ValueFormat = (value) => fmt(applySign(value))

  const colors = seriesColors(series.map(({ nombre }) => nombre))
  const designs = visual?.series ?? []
  const hasEmphasis = designs.some(({ enfasis }) => enfasis)
  // If the user has hidden every series of the new data, show all of them.
  const allHidden = series.every(({ nombre }) => view.hidden.has(nombre))
  const all = series.map((each, index) => {
    const design = designs.find(({ nombre }) => nombre === each.nombre)
    const faded = hasEmphasis && !design?.enfasis
    return {
      field: `s${index}`,
      name: each.nombre,
      values: alignValuesToKeys(each),
      color: palette?.[index] || (series.length > 1 && colors.get(each.nombre)) || chartColors.accent,
      shape: view.override ?? design?.tipo ?? kind,
      visible: allHidden || !view.hidden.has(each.nombre),
      faded,
      strokeWidth: hasEmphasis ? (faded ? 1.2 : 2.4) : 1.8,
    }
  })
  const visible = all.filter((each) => each.visible)
  const previous = compare && alignValuesToKeys(compare)

  function createMark(on: (typeof all)[number] | undefined, index: number, text?: string) {
    const y = on?.values[index]
    return on && y != null ? [{ index, y, color: on.color, label: joinWithDots(text, formatOriginalValue(y)) }] : []
  }
  const [first] = visible
  const designed = (stacked ? [] : (visual?.marcas ?? [])).flatMap(({ clave, serie, texto }) =>
    createMark(serie ? visible.find(({ name }) => name === serie) : first, xs.indexOf(clave), texto),
  )
  const peak = view.peak && first && !(stacked && visible.length > 1) ? createMark(first, peakIndex(first.values)) : []
  // Skip the label of the peak if the design already marks that point, because the two labels would overlap.
  const marks = [
    ...designed,
    ...peak.filter((top) => !designed.some(({ index, y }) => index === top.index && y === top.y)),
  ]

  return {
    xs,
    previous,
    all,
    visible,
    marks,
    display: formatOriginalValue,
    stacked,
    maxColumnWidth,
    shape: view.override ?? kind,
  }
}

export type SeriesModel = ReturnType<typeof buildSeriesModel>

/**
 * Returns the rows for the chart library. `x` is the index of a key instead of the key itself, because two customers
 * may have the same name, and the library would then show nothing at all.
 */
export const toChartRows = ({ xs, all, previous }: SeriesModel) =>
  xs.map((_, index) => ({
    x: index,
    ...Object.fromEntries(all.map(({ field, values }) => [field, values[index]])),
    ...(previous && { previous: previous[index] }),
  }))
