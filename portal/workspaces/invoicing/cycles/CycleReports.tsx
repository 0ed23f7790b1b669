// Two reports about a billing cycle: the check before issuing it ("trial" in the requests), and the closing report
// ("closure"). Each is refetched whenever it is mounted.

import { useQuery } from '@tanstack/react-query'
import type { CycleTrial } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { formatDate } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { DetailState } from '../bulk/DetailState.tsx'
import { formatVoucherCount } from '../bulk/labels.ts'
import { formatAmount, formatCount } from '../invoice/amounts.ts'
import { rethrowWithFallbackMessage } from '../parts/rethrowWithFallbackMessage.ts'

const BODY = 'wrap-anywhere grid grid-cols-1 gap-3 px-4.5 pb-4.5 text-compact'
const BOX = 'tabular-nums flex flex-wrap gap-x-4 gap-y-1 rounded-control bg-soft px-3 py-2.5'

const SUMS = [
  ['Emitido', 'issuedCents'],
  ['Rechazado', 'rejectedCents'],
  ['Pendiente', 'pendingCents'],
  ['Sin encolar', 'unqueuedCents'],
] as const

const formatPercentChange = (percent: number | null) =>
  percent == null ? '' : ` (${percent > 0 ? '+' : ''}${percent.toLocaleString('es-AR')}%)`

function Anomalies({ anomalies }: Pick<CycleTrial, 'anomalies'>) {
  if (!anomalies.length) return <p className="text-ok">No detectamos anomalías en este ciclo.</p>
  return anomalies.map(({ code, title, count, samples }) => (
    <section key={code}>
      <h3 className="font-semibold text-warn">
        {title} · {formatCount(count)}
      </h3>
      <ul className="mt-1 list-disc pl-4.5 text-muted">
        {[...samples.entries()].map(([index, { label, detail }]) => (
          <li key={index}>
            {label} — {detail}
          </li>
        ))}
      </ul>
    </section>
  ))
}

export function PreIssueCheckCard({ id }: { id: string }) {
  const trial = useQuery({
    queryKey: ['invoicing', 'cycle-trial', id],
    queryFn: () =>
      invoicingApi.cycleTrial(id).catch(rethrowWithFallbackMessage('No pudimos cargar el control previo.')),
    staleTime: 0,
  })
  return (
    <DetailState query={trial} loading="Cargando el control previo…">
      {({ previousPeriod: { from, to }, currentCount, previousCount, totalsByCurrency, anomalies }) => (
        <TitledCard title={`Control previo contra período anterior (${formatDate(from)} al ${formatDate(to)})`}>
          <div className={BODY}>
            <div className="flex flex-wrap gap-x-6 gap-y-1">
              <p>Este ciclo: {formatVoucherCount(currentCount)}</p>
              <p>Período anterior emitido: {formatVoucherCount(previousCount)}</p>
            </div>
            {totalsByCurrency.map(({ currency, currentCents, previousCents, deltaPct }) => (
              <p key={currency} className={BOX}>
                <span className="font-semibold">{currency}</span>
                <span>
                  {`${formatAmount(currentCents, currency)} vs ${formatAmount(previousCents, currency)}${formatPercentChange(deltaPct)}`}
                </span>
              </p>
            ))}
            <Anomalies anomalies={anomalies} />
          </div>
        </TitledCard>
      )}
    </DetailState>
  )
}

export function ClosingReportCard({ id }: { id: string }) {
  const closure = useQuery({
    queryKey: ['invoicing', 'cycle-closure', id],
    queryFn: () =>
      invoicingApi.cycleClosure(id).catch(rethrowWithFallbackMessage('No pudimos cargar el acta de cierre.')),
    staleTime: 0,
  })
  return (
    <DetailState query={closure} loading="Cargando el acta de cierre…">
      {({ balanced, counts, byCurrency }) => (
        <TitledCard
          title={
            <>
              Acta de cierre del ciclo ·{' '}
              <span className={balanced ? 'text-ok' : 'text-warn'}>
                {balanced ? 'Conciliado' : 'Revisar diferencias'}
              </span>
            </>
          }
        >
          <div className={BODY}>
            <p className="tabular-nums">
              Total {counts.total} = Emitidos {counts.issued} + Rechazados {counts.rejected} + Pendientes{' '}
              {counts.pending} + Descartados {counts.cancelled} + Sin encolar {counts.unqueued}
            </p>
            {byCurrency.map((sums) => (
              <div key={sums.currency} className={BOX}>
                <span className="font-semibold">{sums.currency}</span>
                <div className="grid @4xl:grid-cols-4 @lg:grid-cols-2 flex-1 gap-x-4 gap-y-1">
                  {SUMS.map(([label, name]) => (
                    <p key={name}>
                      <span className="text-muted">{label}:</span>{' '}
                      <span>{formatAmount(sums[name], sums.currency)}</span>
                    </p>
                  ))}
                </div>
              </div>
            ))}
          </div>
        </TitledCard>
      )}
    </DetailState>
  )
}
