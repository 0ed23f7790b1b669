import type { Figure } from '#core/api/analyticRecords.ts'

/** Of the values that are there; null when there is none, since missing is not 0. */
export function totalOf<Row>(rows: readonly Row[], figureOf: (row: Row) => Figure | undefined): Figure {
  const figures = rows.map(figureOf).filter((figure) => figure != null)
  return figures.length ? figures.reduce((sum, figure) => sum + figure, 0) : null
}

/** Null unless there is something to divide by. */
export const averageOf = (amount: Figure, count: Figure) =>
  amount != null && count != null && count > 0 ? amount / count : null

export const percentOf = (part: Figure, whole: Figure) => averageOf(part == null ? null : part * 100, whole)

/** For the length of a bar, where a missing figure takes no room. */
export const magnitudeOf = (figure: Figure | undefined) => Math.abs(figure ?? 0)
