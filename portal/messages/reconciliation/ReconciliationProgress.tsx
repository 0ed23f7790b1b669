import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { ClockIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { CardWarning } from '../cards/parts/CardNote.tsx'
import { SummaryTile, SummaryTiles } from '../cards/parts/SummaryTile.tsx'
import type { Reconciliation } from './normaliseReconciliationCard.ts'

/** Rounds down, so that 99.999 is not shown as 100. */
const formatPercent = (percent: number) => formatNumber(Math.floor(percent * 100 + 1e-6) / 100, 2)

function OutsidePeriodWarning({ a, b }: Reconciliation) {
  const one = a.outsidePeriod === 1
  return (
    <CardWarning icon={ClockIcon}>
      <b>{one ? '1 movimiento' : `${formatNumber(a.outsidePeriod)} movimientos`}</b> de {a.label.toLowerCase()}
      {a.outsideAmount && ` (${a.outsideAmount})`} {one ? 'es de una fecha que' : 'son de fechas que'}{' '}
      {b.label.toLowerCase()} no cubre. Falta cargar ese período.
    </CardWarning>
  )
}

export function ReconciliationProgress(reconciliation: Reconciliation) {
  const { a, b, matches } = reconciliation
  const done = a.percent >= 100
  return (
    <>
      <div className="flex flex-wrap items-baseline gap-x-3 gap-y-0.5 text-compact text-muted tabular-nums [&_b]:whitespace-nowrap [&_b]:font-semibold [&_b]:text-ink">
        <p className="figures text-figure text-ink">{formatPercent(a.percent)}%</p>
        {a.totalAmount ? (
          <p className="grow">
            <b>{a.pairedAmount || MISSING}</b> de <span className="figures">{a.totalAmount}</span>
          </p>
        ) : (
          <p>
            {formatNumber(a.paired)} de {formatNumber(a.total)} movimientos cruzados
          </p>
        )}
        {a.totalAmount && a.openAmount && !done && (
          <p>
            Sin cruzar: <b>{a.openAmount}</b>
          </p>
        )}
      </div>
      <ProgressBar
        label={`${formatPercent(a.percent)} % conciliado`}
        done={Math.max(2, a.percent)}
        tone={done ? 'ok' : 'accent'}
        className="-mt-1 h-2"
      />
      <SummaryTiles columns={3}>
        <SummaryTile
          label="Coincidencias"
          tone="ok"
          value={formatNumber(matches)}
          detail={`${formatPercent(b.percent)}% ${b.label.toLowerCase()}`}
        />
        {[a, b].map(({ label, unpaired, total }, index) => (
          <SummaryTile
            key={index}
            label={`${label} sin cruzar`}
            tone={unpaired > 0 ? undefined : 'ok'}
            value={formatNumber(unpaired)}
            detail={`de ${formatNumber(total)} mov.`}
          />
        ))}
      </SummaryTiles>
      {a.outsidePeriod > 0 && <OutsidePeriodWarning {...reconciliation} />}
    </>
  )
}
