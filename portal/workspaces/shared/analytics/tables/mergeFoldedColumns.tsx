import { joinWithDots } from '#base/text.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { BreakdownColumn } from './BreakdownTable.tsx'

/**
 * Describes how a narrow table shows a minor figure inside another column. `into` is the key of that column. `text`
 * must contain the name of the figure, because the figure has no header there.
 */
export type Fold<Row> = { into: string; text: (row: Row) => string; total?: (rows: readonly Row[]) => string }

/** Moves the figures of columns with a `fold` into the second line of other columns. */
export function mergeFoldedColumns<Row>(columns: ReadonlyArray<BreakdownColumn<Row>>): Array<BreakdownColumn<Row>> {
  const folds = columns.flatMap(({ fold }) => fold ?? [])
  return columns
    .filter(({ fold }) => !fold)
    .map((column) => {
      const { key, render, total } = column
      const ownFolds = folds.filter(({ into }) => into === key)
      if (!ownFolds.length) return column
      return {
        ...column,
        render: (row, index) => (
          <TwoLines secondLine={joinWithDots(...ownFolds.map(({ text }) => text(row)))}>{render(row, index)}</TwoLines>
        ),
        total:
          total &&
          ((rows) => (
            <TwoLines secondLine={joinWithDots(...ownFolds.map((fold) => fold.total?.(rows)))}>{total(rows)}</TwoLines>
          )),
      }
    })
}
