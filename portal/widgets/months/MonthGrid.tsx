/*
 * Lays out a month as a table of weeks and leaves the content of each date to the caller.
 * `MonthGrid` joins the dates of the month with the data and holidays in `month`, then calls
 * `children` once per date. `GridOrList` is the companion that picks between such a grid and a
 * list by the measured width of its box.
 */
import type { ReactNode } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import type { MonthOf } from '#core/api/treasuryRecords.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { numberLocale, useLanguage } from '#locale/language.ts'
import { longMonthLabel, monthGridCells, weekdayNames } from '#locale/months.ts'
import { useArrowKeyNavigation } from './useArrowKeyNavigation.ts'

const MAX_LIST_WIDTH = 560
const SATURDAY_COLUMN = 5

/** A date in the grid. `day` is the data for this date, or undefined if there is none. */
export type GridDate<Day> = { fecha: string; day?: Day; holiday?: string; isToday: boolean; isWeekend: boolean }

/**
 * Expects a date with the day at positions 8 and 9, as in '2024-03-07', which gives 7.
 */
export const dayOfMonth = (fecha: string) => Number(fecha.slice(8, 10))

/**
 * Compares the dates as strings, so both must have the same format. The result is undefined if the
 * month carries no `feriados` or the day is not among them.
 */
export const holidayName = ({ feriados }: MonthOf<unknown>, day: string) =>
  feriados?.find(({ fecha }) => fecha === day)?.nombre

/** Shows the grid if there is enough width for it, else the list. */
export function GridOrList({ grid, list }: { grid: ReactNode; list: ReactNode }) {
  const [box, width] = useElementWidth()
  // At width 0 neither version renders, which avoids showing the wrong one before the box is
  // measured. The limit itself belongs to the list: 560 shows the list, 561 the grid.
  return <div ref={box}>{width > MAX_LIST_WIDTH ? grid : width > 0 && list}</div>
}

/**
 * `children` is not called for the blank cells around the month. It is called for dates without
 * data, with `day` undefined, so it must handle that case.
 */
type Props<Day> = { month: MonthOf<Day>; shortHeads?: boolean; children: (date: GridDate<Day>) => ReactNode }

export function MonthGrid<Day extends { fecha: string }>({ month, shortHeads, children }: Props<Day>) {
  const language = useLanguage()
  const arrowKeyProps = useArrowKeyNavigation()
  // Indexed by date, so that each cell finds its data directly. If a date occurred twice in
  // `dias`, the later entry would win.
  const days = new Map(month.dias.map((day) => [day.fecha, day]))
  // The position decides the weekday, so the blank cells must stay in the list: without them,
  // every date would shift to another column. Column 0 is Monday, and the remainders 5 and 6 are
  // the weekend.
  const cells = monthGridCells(month.mes).map((fecha, index) => ({
    fecha,
    index,
    isWeekend: index % 7 >= SATURDAY_COLUMN,
  }))
  // Each run of seven cells forms a row: index 9 falls in row 1, column 2. The `Map` keeps
  // insertion order, so the weeks stay in sequence.
  const weeks = Map.groupBy(cells, ({ index }) => Math.floor(index / 7))

  return (
    <div ref={shadeScrollEdges} className="@container overflow-x-auto rounded-control border border-line">
      <table
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the role announces that the arrow keys work
        role="grid"
        aria-label={longMonthLabel(month.mes, numberLocale(language))}
        className="h-px w-full border-collapse border-hidden [print-color-adjust:exact]"
        {...arrowKeyProps}
      >
        <thead>
          <tr className="text-left text-caption">
            {weekdayNames(language).map((name, column) => (
              <th
                key={name}
                className={`w-1/7 border border-line @max-3xl:px-1.5 px-2 py-2 ${column < SATURDAY_COLUMN ? 'font-semibold' : 'font-medium text-muted'}`}
              >
                {name.slice(0, 3)}
                {!shortHeads && <span className="@max-3xl:hidden">{name.slice(3)}</span>}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {[...weeks].map(([row, week]) => (
            <tr key={row}>
              {week.map(({ fecha, index, isWeekend }) => (
                <td
                  // Use the index as the key, so that the cells update instead of remounting when the month changes.
                  key={index}
                  aria-current={fecha === month.hoy ? 'date' : undefined}
                  className={`h-full border border-line p-0 align-top ${!fecha || isWeekend ? 'bg-soft/70' : ''}`}
                >
                  {fecha &&
                    children({
                      fecha,
                      day: days.get(fecha),
                      holiday: holidayName(month, fecha),
                      isToday: fecha === month.hoy,
                      isWeekend,
                    })}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
