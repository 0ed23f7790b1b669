import type { ComponentProps } from 'react'
import type { CardSalesReconciliation } from '#core/api/cardReconciliationRecords.ts'
import { Card, CardTitle } from '#core/ui/Card.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { formatDateRange } from '#locale/formatDates.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { TileButton } from '../shared/page/TileButton.tsx'
import type { ListKey } from './attention/attentionLists.ts'
import { useReconcileTexts } from './texts.ts'

/** The percentage from which a period counts as fully credited. */
const NEARLY_ALL = 99

function FlowTile({ onClick, label, ...figure }: ComponentProps<typeof StatTile> & { onClick?: false | (() => void) }) {
  const tile = { ...figure, label: <span className="whitespace-normal">{label}</span> }
  return onClick ? <TileButton {...tile} onClick={onClick} /> : <StatTile {...tile} />
}

function ProgressStrip({ credited, inTransit }: { credited: number; inTransit: number }) {
  const t = useReconcileTexts()
  const renderLegend = (color: string, text: string) => (
    <span className="flex items-center gap-1.5 text-muted text-note">
      <span className={`size-1.75 rounded-full ${color}`} />
      {text}
    </span>
  )
  const isDone = credited >= NEARLY_ALL
  return (
    <Card className="grid gap-2 px-4.5 py-3.5 max-sm:p-3">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-1">
        <CardTitle as="h2" className="grow max-sm:w-full">
          {t('rec.progress')}
        </CardTitle>
        {renderLegend(isDone ? 'bg-ok' : 'bg-fixed-accent', t('rec.share_credited', { share: credited }))}
        {inTransit > 0 && renderLegend('bg-warn/60', t('rec.share_in_transit', { share: inTransit }))}
      </div>
      <ProgressBar label={t('rec.flow_progress')} done={credited} waiting={inTransit} tone={isDone ? 'ok' : 'accent'} />
      <p className="text-muted text-note">
        {t('rec.flow_story_a')} {credited}% {t('rec.flow_story_b')} {inTransit}% {t('rec.flow_story_c')}
      </p>
    </Card>
  )
}

type Props = { reconciliation: CardSalesReconciliation; onOpenList: (list: ListKey) => void; onOpenMatches: () => void }

/** Shows how much money of the period was sold, settled, credited by the bank, or is still on its way. */
export function FlowFigures({ reconciliation, onOpenList, onOpenMatches }: Props) {
  const t = useReconcileTexts()
  const { periodo, ventas, liquidaciones: totals } = reconciliation
  const hasBank = Boolean(reconciliation.banco?.movimientos)
  const shareOf = (cents: Cents) => (totals.importe ? Math.round((cents * 100) / totals.importe) : 0)
  const credited = shareOf(totals.importe_conciliado)
  const inTransit = shareOf(totals.importe_pendiente)
  const differs = ventas.con_diferencia > 0
  const isLate = totals.pendientes_de_acreditar > 0
  return (
    <>
      <TileRow>
        <FlowTile
          label={t('rec.flow_sales')}
          value={ventas.liquidaciones_revisadas}
          detail={differs ? `${ventas.con_diferencia} ${t('rec.with_diff')}` : t('rec.all_ok')}
          tone={differs ? 'amber' : 'green'}
          onClick={differs && (() => onOpenList('diferencias'))}
        />
        <FlowTile
          label={t('rec.flow_settled')}
          value={formatCents(totals.importe)}
          detail={
            <>
              {totals.total} liquidaciones ·{' '}
              <span className="inline-block">{formatDateRange(periodo.desde, periodo.hasta)}</span>
            </>
          }
          tone="blue"
        />
        <FlowTile
          label={t('rec.flow_credited')}
          value={hasBank ? formatCents(totals.importe_conciliado) : MISSING}
          detail={hasBank ? `${totals.conciliadas} liquidaciones` : t('rec.no_bank_data')}
          tone={credited >= NEARLY_ALL ? 'green' : 'blue'}
          onClick={hasBank && onOpenMatches}
        />
        <FlowTile
          label={t('rec.flow_pending')}
          value={formatCents(totals.importe_pendiente)}
          detail={`${totals.pendientes_de_acreditar} ${t('rec.overdue')}`}
          tone={isLate ? 'red' : 'blue'}
          onClick={isLate && (() => onOpenList('pendientes'))}
        />
      </TileRow>
      {hasBank && Boolean(totals.importe) && <ProgressStrip credited={credited} inTransit={inTransit} />}
    </>
  )
}
