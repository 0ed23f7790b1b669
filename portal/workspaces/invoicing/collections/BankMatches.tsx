import { useQuery } from '@tanstack/react-query'
import type { BankMatchScan } from '#core/api/invoicing/collectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { rethrowWithFallbackMessage } from '../parts/rethrowWithFallbackMessage.ts'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { BankMatchRow } from './BankMatchRow.tsx'
import { bankMatchesQuery } from './queries.ts'

const describeScanResult = ({ scan: { scannedMovements, autoApplied, pending } }: BankMatchScan) =>
  autoApplied > 0 || pending > 0
    ? `Revisamos ${scannedMovements} créditos bancarios: ${autoApplied} imputados automáticamente y ${pending} sugerencias listas para confirmar.`
    : `Revisamos ${scannedMovements} créditos bancarios y no encontramos cobros nuevos sin imputar.`

const describeNoMatches = (applied = 0) =>
  applied
    ? `Sin sugerencias pendientes · ${pluralize(applied, 'cobro ya imputado', 'cobros ya imputados')} desde bancos.`
    : 'Cuando entren transferencias o resúmenes de tus bancos conectados, te avisamos acá para confirmar o imputar el cobro.'

export function BankMatches({ canEdit }: { canEdit: boolean }) {
  const matches = useQuery(bankMatchesQuery)
  const runner = useInvoicingAction()
  const { data } = matches

  const scan = () =>
    runner.run(
      () =>
        invoicingApi
          .scanBankMatches()
          .catch(rethrowWithFallbackMessage('No pudimos revisar los movimientos bancarios.')),
      {
        notice: describeScanResult,
      },
    )
  const setAutoApply = (on: boolean) =>
    runner.run(
      () =>
        invoicingApi.setBankMatchSettings(on).catch(rethrowWithFallbackMessage('No pudimos guardar la preferencia.')),
      {
        refresh: [bankMatchesQuery.queryKey],
      },
    )

  return (
    <WorkspaceCard
      title="Detección automática de cobros en bancos"
      description="Cruza automáticamente los créditos entrantes de tus bancos o resúmenes contra tus facturas con saldo pendiente."
      action={
        <div className="flex flex-wrap items-center gap-2 print:hidden">
          {canEdit && data && (
            <ToggleChip
              tick
              pressed={data.autoApplyExact}
              aria-disabled={runner.busy}
              onClick={() => setAutoApply(!data.autoApplyExact)}
            >
              {data.autoApplyExact ? 'Auto-imputación exacta activa' : 'Auto-imputar exactos'}
            </ToggleChip>
          )}
          <ActionButton aria-disabled={runner.busy} onClick={scan}>
            <ArrowPathIcon className={runner.busy ? 'motion-safe:animate-spin' : undefined} />
            {runner.busy ? 'Buscando…' : 'Buscar en bancos'}
          </ActionButton>
        </div>
      }
    >
      <div className="flex flex-col gap-3">
        <StickyMessage>
          <ActionLine {...runner} />
        </StickyMessage>
        <FetchError query={matches} lead="No pudimos cargar los cobros detectados." />
        {data?.pending.length ? (
          <ul aria-label="Cobros detectados" className="divide-y rounded-control border">
            {data.pending.map((match) => (
              <BankMatchRow key={match.id} match={match} canEdit={canEdit} cardRunner={runner} />
            ))}
          </ul>
        ) : (
          !matches.error && (
            <p className="text-compact text-muted">
              {data ? describeNoMatches(data.recentApplied?.length) : 'Cargando los cobros detectados…'}
            </p>
          )
        )}
      </div>
    </WorkspaceCard>
  )
}
