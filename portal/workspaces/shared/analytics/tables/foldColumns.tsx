import { joinFacts } from '#base/text.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { BreakdownColumn } from './BreakdownTable.tsx'

/** A minor figure, in words that need no heading, and the key of the column under whose figures it may stand. */
export type Fold<Row> = { into: string; text: (row: Row) => string; total?: (rows: readonly Row[]) => string }

/** The same figures in fewer columns. */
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
          <TwoLines secondLine={joinFacts(...ownFolds.map(({ text }) => text(row)))}>{render(row, index)}</TwoLines>
        ),
        total:
          total &&
          ((rows) => (
            <TwoLines secondLine={joinFacts(...ownFolds.map((fold) => fold.total?.(rows)))}>{total(rows)}</TwoLines>
          )),
      }
    })
}
