import { type CSSProperties, memo, useEffect, useRef } from 'react'
import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { Legend } from '../Legend.tsx'
import type { DashboardPartProps } from './dashboardLabels.ts'
import { CellFigures, MatrixCell } from './MatrixCell.tsx'
import { combinedProgress } from './progress.ts'

/**
 * Each row is a separate grid instead of a table row, so that the browser can skip rendering rows outside the visible
 * area.
 */
const ROW = 'grid grid-cols-(--columns)'
const STICKY_COLUMN = 'sticky left-0 z-1 content-center bg-surface py-1 pr-2 text-left'
/** The last cell is highlighted, because it is always the active month. */
const CELL = 'p-0.75 text-center last:bg-soft last:pr-2!'

/**
 * Returns the column widths: the names, then the months. The active month is wider, because it also shows the matches
 * to confirm.
 */
const columnWidths = (months: number) =>
  ({
    '--columns': `var(--names) ${'minmax(6.25rem, 1fr) '.repeat(Math.max(0, months - 1))} minmax(8.25rem, 1fr)`,
    minWidth: `max(40rem, var(--names) + ${6.25 * months + 2}rem)`,
  }) as CSSProperties

type Props = DashboardPartProps & { months: string[] }

const MatrixRow = memo(function MatrixRow({ run, months, ...sharedProps }: Props & { run: DashboardRun }) {
  const { t } = sharedProps.labels
  return (
    <tr className={`${ROW} [contain-intrinsic-block-size:auto_4.5rem] [content-visibility:auto]`}>
      <th scope="row" className={STICKY_COLUMN}>
        <button
          type="button"
          onClick={() => sharedProps.onOpen(run.corrida)}
          title={run.nombre}
          className="wrap-anywhere line-clamp-4 rounded-sm text-left font-semibold text-compact hover:text-accent"
        >
          {run.nombre}
        </button>
        {Boolean(run.revision?.length) && <Pill tone="warn">{t.pair('Revisar', 'Review')}</Pill>}
      </th>
      {months.map((month) => (
        <td key={month} className={`${CELL} grid place-items-center`}>
          <MatrixCell {...sharedProps} run={run} month={month} />
        </td>
      ))}
    </tr>
  )
})

export function MonthMatrix({ runs, months, labels, onOpen }: Props & { runs: DashboardRun[] }) {
  const { t, texts, sides } = labels
  const box = useRef<HTMLDivElement>(null)
  const title = t.pair('Avance por cuenta y mes', 'Progress by account and month')

  // If not all months fit, scroll to the active month at the end.
  useEffect(() => {
    if (months.length) box.current?.scrollTo({ left: box.current.scrollWidth })
  }, [months.length])

  return (
    <TitledCard
      title={title}
      description={t.pair(
        'Cada casilla muestra el % conciliado y cuántos movimientos faltan en {a} y en {b}. Tocá cualquiera para revisarla.',
        'Each cell shows % reconciled and pending counts in {a} and {b}. Tap any cell to review it.',
        sides,
      )}
      action={
        <Legend
          entries={[
            ['bg-ok', t.pair('100% confirmado', '100% confirmed')],
            ['bg-fixed-accent', t.pair('Por confirmar', 'To confirm')],
            ['bg-warn', '50–99%'],
            ['bg-bad', '<50%'],
          ]}
        />
      }
    >
      <div
        ref={box}
        className="isolate max-h-[70dvh] scroll-pt-9 scroll-pl-(--names) overflow-auto [--names:9rem] @lg:[--names:11rem] @2xl:[--names:13rem] print:max-h-none"
      >
        <table aria-label={title} style={columnWidths(months.length)} className="block tabular-nums *:block">
          <thead className="sticky top-0 z-2 bg-surface text-caption text-muted">
            <tr className={`${ROW} h-9`}>
              <th scope="col" className={`${STICKY_COLUMN} font-medium`}>
                {texts.unitPlural}
              </th>
              {months.map((month) => (
                <th
                  key={month}
                  scope="col"
                  className="content-center whitespace-nowrap px-2 font-medium last:bg-soft last:font-bold last:text-accent"
                >
                  {labels.shortMonth(month)}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {runs.map((run) => (
              <MatrixRow key={run.corrida} run={run} months={months} labels={labels} onOpen={onOpen} />
            ))}
          </tbody>
          {runs.length > 1 && (
            <tfoot className="**:border-line [&_tr>*]:border-t [&_tr>*]:py-2">
              <tr className={ROW}>
                <th scope="row" className={`${STICKY_COLUMN} font-semibold text-compact`}>
                  {t.pair('Total consolidado', 'Overall total')}
                </th>
                {months.map((month) => (
                  <td key={month} className={CELL}>
                    <CellFigures progress={combinedProgress(runs, month)} labels={labels} />
                  </td>
                ))}
              </tr>
            </tfoot>
          )}
        </table>
      </div>
    </TitledCard>
  )
}
