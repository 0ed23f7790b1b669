import { useQuery } from '@tanstack/react-query'
import type { BookPeriod, LedgerMovement, TrialBalanceRow } from '#core/api/ledgerRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { formatBookAmount } from '../booksLabels.ts'
import { FIGURES_STAY_FRESH_MS, fetchLedger } from '../queries.ts'
import { useEntryDetailDialog } from './useEntryDetailDialog.tsx'

function LedgerMovementRow({ movement, onOpen }: { movement: LedgerMovement; onOpen: (id: string) => void }) {
  const { glosa, fecha, numero, debeCentavos, haberCentavos, saldoCentavos } = movement
  return (
    <button
      type="button"
      onClick={() => onOpen(movement.asientoId)}
      className="grid w-full grid-cols-[minmax(0,1fr)_auto] gap-x-4 rounded-compact px-2 py-2 text-left text-compact hover:bg-soft"
    >
      <span className="truncate">{glosa}</span>
      <span className="figures text-right">
        {debeCentavos > 0 ? `D ${formatBookAmount(debeCentavos)}` : `H ${formatBookAmount(haberCentavos)}`}
      </span>
      <span className="text-caption text-muted">
        {formatDate(fecha)} · Asiento #{numero}
      </span>
      <span className="figures text-right text-caption text-muted">{`Saldo ${formatBookAmount(saldoCentavos)}`}</span>
    </button>
  )
}

type Props = { sociedad: string; row: TrialBalanceRow; period: BookPeriod; onClose: () => void }

/** Shows one account of the trial balance with the first page of its ledger for the same period. */
export function BalanceDrawer({ sociedad, row, period, onClose }: Props) {
  const { openEntry, entryDetail } = useEntryDetailDialog(sociedad)
  const preview = useQuery({
    queryKey: ['libros', sociedad, 'mayor-preview', row.cuentaId, period.desde, period.hasta],
    queryFn: () => fetchLedger(sociedad, row.cuentaId, period, 1),
    staleTime: FIGURES_STAY_FRESH_MS,
  })
  const count = dataUnlessFailed(preview)?.filas.length

  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={row.nombre}
      subtitle={
        <span className="tabular-nums">
          {row.codigo} · {formatDate(period.desde)} al {formatDate(period.hasta)}
        </span>
      }
      badge={!row.imputable && <Pill>Rubro agrupador</Pill>}
      amount={formatBookAmount(row.saldoDeudorCentavos || row.saldoAcreedorCentavos)}
    >
      <DetailSection title="Resumen del período">
        <DetailFieldGrid>
          <DetailField mono label="Código" value={row.codigo} copyValue={row.codigo} />
          <DetailField label="Tipo de cuenta" value={row.imputable ? 'Imputable' : 'Agrupa subcuentas'} />
          <DetailField mono label="Suma Debe" value={formatBookAmount(row.debeCentavos)} />
          <DetailField mono label="Suma Haber" value={formatBookAmount(row.haberCentavos)} />
          <DetailField mono label="Saldo Deudor" value={formatBookAmount(row.saldoDeudorCentavos)} />
          <DetailField mono label="Saldo Acreedor" value={formatBookAmount(row.saldoAcreedorCentavos)} />
        </DetailFieldGrid>
      </DetailSection>
      <DetailSection title={`Movimientos del mayor${count === undefined ? '' : ` (${count})`}`}>
        <ScreenState
          query={preview}
          loading={<TableSkeleton compact rows={4} cols={3} label="Cargando movimientos…" />}
          empty="Sin movimientos en este período."
          isEmpty={({ filas }) => !filas.length}
        >
          {({ filas, total }) => (
            <div className="-mx-2">
              {filas.map((movement, index) => (
                <LedgerMovementRow key={index} movement={movement} onOpen={openEntry} />
              ))}
              {total > filas.length && (
                <p className="px-2 pt-3 text-muted text-note">
                  Son los primeros de {formatNumber(total)} movimientos. El resto está en el Mayor.
                </p>
              )}
            </div>
          )}
        </ScreenState>
      </DetailSection>
      {entryDetail}
    </DetailDrawer>
  )
}
