import { joinWithDots } from '#base/text.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { BreakdownColumn } from './BreakdownTable.tsx'

/**
 * How a minor figure moves into another column of a narrow table: `into` is the key of that column, `text` includes the
 * figure's name, since it has no header there.
 */
export type Fold<Row> = { into: string; text: (row: Row) => string; total?: (rows: readonly Row[]) => string }

/** Merges columns with a `fold` into the second line of the columns that they name. */
export function foldColumns<Row>(columns: ReadonlyArray<BreakdownColumn<Row>>): Array<BreakdownColumn<Row>> {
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
