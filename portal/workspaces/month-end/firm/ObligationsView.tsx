import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { runAfterNextPaint } from '#base/runAfterNextPaint.ts'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { SectionMonthPicker } from '#sections/filters/SectionMonthPicker.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { RefetchButton } from '../RefetchButton.tsx'
import { obligationsQuery } from './firmApi.ts'
import { ObligationsCard } from './ObligationsCard.tsx'
import type { FirmObligations } from './records.ts'
import { type FirmWrites, type ShowOutcome, useFirmWrites } from './useFirmWrites.ts'

/**
 * Lets the browser skip the rendering of companies outside the visible area. The negative margin and padding leave
 * space for the card's shadow.
 */
const RENDER_WHEN_NEAR = '-m-2 p-2 [contain-intrinsic-size:auto_16rem] [content-visibility:auto]'
/**
 * Lets the browser skip the toolbar too. Otherwise its spinning icon would slow down every save, even while the toolbar
 * is outside the visible area.
 */
const RENDER_TOOLBAR_WHEN_NEAR = '-m-2 p-2 [contain-intrinsic-size:auto_2rem] [content-visibility:auto]'

type Props = {
  periodo: string
  onPeriodo: (periodo: string) => void
  companySwitchWrites: FirmWrites
  showOutcome: ShowOutcome
}

export function ObligationsView({ periodo, onPeriodo, companySwitchWrites, showOutcome }: Props) {
  const month = useQuery(obligationsQuery(periodo))
  const obligationWrites = useFirmWrites(showOutcome, 'No pudimos actualizar la obligación.')
  // Disable and enable the filings of other companies only after the next paint, so that the clicked filing changes its
  // color at once.
  const [delayedWrites, setDelayedWrites] = useState(obligationWrites)
  useEffect(() => runAfterNextPaint(() => setDelayedWrites(obligationWrites)), [obligationWrites])
  const writesForClient = (orgId: string) =>
    [obligationWrites, delayedWrites].some(({ running }) => running?.startsWith(`${orgId} `))
      ? obligationWrites
      : delayedWrites
  const [onlyMissing, setOnlyMissing] = useState(false)
  const summary = dataUnlessFailed(month)?.resumen
  const visibleClients = ({ clientes }: FirmObligations) =>
    clientes.filter((one) => !onlyMissing || one.faltantes_doc > 0)
  return (
    <>
      <div className={`flex flex-wrap items-center gap-2 print:hidden ${RENDER_TOOLBAR_WHEN_NEAR}`}>
        <SectionMonthPicker required ariaLabel="Período" title="Período" value={periodo} onChange={onPeriodo} />
        <ToggleChip tick pressed={onlyMissing} onClick={() => setOnlyMissing(!onlyMissing)}>
          {`Solo con documentación faltante${summary ? ` (${summary.clientes_con_faltantes})` : ''}`}
        </ToggleChip>
        <div className="flex grow items-center @3xl:justify-end justify-between gap-3">
          <p className="figures text-compact text-muted">
            {summary && `${summary.total_completadas} de ${summary.total_obligaciones} listas o presentadas`}
          </p>
          <RefetchButton refetching={month.isFetching} onClick={month.refetch}>
            Actualizar
          </RefetchButton>
        </div>
      </div>
      <ScreenState
        query={month}
        loading={<PageSkeleton />}
        isEmpty={(data) => !visibleClients(data).length}
        empty="No hay empresas que coincidan con este filtro."
        className={STANDALONE_CARD}
      >
        {(data) =>
          visibleClients(data).map((client) => (
            // Use an `article`, which `keepRowsUnderPointer` treats as a row. If a change removes this company from the
            // filtered list, the next company does not move under the pointer.
            <article key={client.org_id} aria-label={client.nombre} className={RENDER_WHEN_NEAR}>
              <ErrorBoundary resetKey={client}>
                <ObligationsCard
                  client={client}
                  periodo={periodo}
                  filingWrites={writesForClient(client.org_id)}
                  companySwitchWrites={companySwitchWrites}
                  showOutcome={showOutcome}
                />
              </ErrorBoundary>
            </article>
          ))
        }
      </ScreenState>
    </>
  )
}
