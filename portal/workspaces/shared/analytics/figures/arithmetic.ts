import type { Figure } from '#core/api/analyticRecords.ts'

/** Returns the sum of the known values, or null if none is known: a missing value is not 0. */
export function totalOf<Row>(rows: readonly Row[], figureOf: (row: Row) => Figure | undefined): Figure {
  const figures = rows.map(figureOf).filter((figure) => figure != null)
  return figures.length ? figures.reduce((sum, figure) => sum + figure, 0) : null
}

/** Returns `amount` divided by `count`, or null if a value is missing or `count` is not positive. */
export const averageOf = (amount: Figure, count: Figure) =>
  amount != null && count != null && count > 0 ? amount / count : null

export const percentOf = (part: Figure, whole: Figure) => averageOf(part == null ? null : part * 100, whole)

/** Returns the absolute value for the length of a bar. A missing figure has no length. */
export const magnitudeOrZero = (figure: Figure | undefined) => Math.abs(figure ?? 0)
