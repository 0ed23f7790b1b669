/*
 * Lays out months as a grid of tiles in the order given, while the caller's functions supply the
 * amount as finished text and any further content.
 */
import type { ReactNode } from 'react'
import { monthLabel } from '#locale/months.ts'

type Props<Month> = { months: Month[]; amountOf: (month: Month) => string; children: (month: Month) => ReactNode }

/** Shows a tile for each month with its name and amount, and `children` below. */
export function MonthTileGrid<Month extends { mes: string }>({ months, amountOf, children }: Props<Month>) {
  // `mes` is both the key and the source of the label, so a month must not occur twice. An empty
  // array still renders the padded list.
  return (
    <ul className="grid @5xl:grid-cols-6 @xl:grid-cols-3 grid-cols-2 gap-2 p-3">
      {months.map((month) => (
        <li
          key={month.mes}
          className="grid content-start gap-0.5 rounded-control border px-3 py-2.5 text-caption text-muted tabular-nums"
        >
          {monthLabel(month.mes)}
          <span className="figures font-semibold text-card text-ink">{amountOf(month)}</span>
          {children(month)}
        </li>
      ))}
    </ul>
  )
}
