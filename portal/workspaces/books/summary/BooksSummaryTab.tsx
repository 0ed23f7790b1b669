/*
 * Builds the summary page of a company's books from two queries, the summary itself and the
 * year-end closings. The summary decides whether the page can appear; a failure of the closings
 * only adds a notice. Below that come the pending closings, the offer of a chart of accounts, the
 * counters and one card per fiscal year. The sections that write share one `writes` object, whose
 * outcome is reported at the top. The permissions in `summary.puede` decide which actions are
 * offered.
 */
import { useQuery } from '@tanstack/react-query'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type { BooksSummary, LedgerPeriod } from '#core/api/ledgerRecords.ts'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { EmptyState, ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { formatQuantity } from '../../shared/figures.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { BarNotice, QueryFailure } from '../parts/notices.tsx'
import { booksSummaryQuery, useBookWrites, yearEndClosingsQuery } from '../queries.ts'
import { FiscalYearCard } from './FiscalYearCard.tsx'
import { NewYearForm } from './NewYearForm.tsx'
import { PendingClosings } from './PendingClosings.tsx'

/**
 * Appears while the summary has no `planVersion`. Users without edit permission get a sentence
 * telling them whom to ask in place of the button.
 */
function ChartOfAccountsOffer({
  sociedad,
  summary,
  writes,
}: {
  sociedad: string
  summary: BooksSummary
  writes: Writes
}) {
  // The button and the write both use the name `plan`; change them together.
  return (
    <TitledCard title="Empecemos con el plan de cuentas">
      <div className="grid justify-items-start gap-3 px-4.5 pb-4.5">
        <p className="max-w-prose text-muted">
          {summary.sociedad.nombre} todavía no tiene su plan. Podés partir del plan argentino general (activo, pasivo,
          patrimonio neto, ingresos, costos y gastos, con tarjetas, IVA, retenciones y percepciones) y después
          ajustarlo.
        </p>
        {summary.puede.editar ? (
          <WriteButton
            writes={writes}
            name="plan"
            variant="dark"
            busyLabel="Armando el plan…"
            onClick={() => writes.run('plan', () => ledgerApi.adoptarPlan(sociedad))}
          >
            Usar el plan de cuentas argentino
          </WriteButton>
        ) : (
          <p>Pedile a quien administra la empresa que arme el plan de cuentas.</p>
        )}
      </div>
    </TitledCard>
  )
}

function Counters({
  summary: { ejercicios, periodos },
  onVerAsientos,
}: {
  summary: BooksSummary
  onVerAsientos: () => void
}) {
  // Adds up one number per month, starting from 0, so a company without periods shows 0. A
  // condition is counted by turning it into 1 or 0: two open months out of three give 1 + 0 + 1 =
  // 2.
  const count = (of: (period: LedgerPeriod) => number) => periodos.reduce((sum, period) => sum + of(period), 0)
  // Drives the tile's value, its colour and the warning below, so the three cannot disagree.
  const drafts = count(({ borradores }) => borradores)
  return (
    <>
      <TileRow>
        <StatTile label="Ejercicios" tone="violet" value={ejercicios.length} />
        <StatTile label="Meses abiertos" tone="green" value={count(({ estado }) => Number(estado === 'abierto'))} />
        <StatTile
          label="Asientos contabilizados"
          tone="blue"
          value={formatQuantity(count(({ asientos }) => asientos))}
        />
        <StatTile label="Borradores pendientes" tone={drafts ? 'amber' : 'neutral'} value={drafts} />
      </TileRow>
      {drafts > 0 && (
        <p className="text-compact text-warn">
          Un mes con borradores no se puede cerrar.<InlineAction onClick={onVerAsientos}>Ver los asientos</InlineAction>
        </p>
      )}
    </>
  )
}

/**
 * `onVerAsientos` is passed through to the draft warning, whose link calls it. This component does
 * not switch tabs itself.
 */
export function BooksSummaryTab({ sociedad, onVerAsientos }: { sociedad: string; onVerAsientos: () => void }) {
  const query = useQuery(booksSummaryQuery(sociedad))
  const closings = useQuery(yearEndClosingsQuery(sociedad))
  const writes = useBookWrites(sociedad)
  // Undefined means the closings are not known, while an empty list means none is pending, and the
  // year cards depend on that difference. For an empty list `every` returns true, so each year
  // counts as having no pending closing. For undefined the fallback is false.
  const pending = dataUnlessFailed(closings)?.filter(({ estado }) => estado === 'pendiente')
  // Spread into the sections that write, so they act on the same company and report through the
  // same alert.
  const shared = { sociedad, writes }

  // The alert stays outside `ScreenState`, so the result of a write does not depend on the state
  // of the summary query. Each year card receives only the months whose `ejercicioId` matches its
  // year, whereas the counters cover the months of all years. Closing and editing are separate
  // permissions: `cerrar` goes to the closings and the year cards, and `editar` controls the new
  // year form.
  return (
    <>
      <BarNotice>
        <WriteResultAlert writes={writes} />
      </BarNotice>
      <ScreenState query={query} loading={<PageSkeleton />} className={STANDALONE_CARD}>
        {(summary) => (
          <>
            <QueryFailure query={closings} lead="No pudimos ver si hay cierres pendientes." />
            {pending?.[0] && <PendingClosings {...shared} closings={pending} mayClose={summary.puede.cerrar} />}
            {!summary.planVersion && <ChartOfAccountsOffer {...shared} summary={summary} />}
            <Counters summary={summary} onVerAsientos={onVerAsientos} />
            {summary.ejercicios.map((year) => (
              <FiscalYearCard
                key={year.id}
                {...shared}
                year={year}
                months={summary.periodos.filter(({ ejercicioId }) => ejercicioId === year.id)}
                mayClose={summary.puede.cerrar}
                // While the pending closings are unknown, assume that this year has one.
                hasNoPendingClosing={pending?.every(({ ejercicioId }) => ejercicioId !== year.id) ?? false}
              />
            ))}
            {!summary.ejercicios.length && (
              <EmptyState className="min-h-0">
                Todavía no hay ejercicios: sin uno, no se puede fechar ningún asiento.
              </EmptyState>
            )}
            {summary.puede.editar && <NewYearForm {...shared} />}
          </>
        )}
      </ScreenState>
    </>
  )
}
