import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { ConfirmIcon, CreditCardIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { AmountRow } from '../AmountRow.tsx'
import { cashMovementsQuery } from '../queries.ts'
import type { CashShift } from '../records.ts'
import { SCANNED_CODE_ERROR, useHandleMisplacedScans } from '../useHandleMisplacedScans.ts'
import { CashMovementForm, ClosingForm } from './CashForms.tsx'
import { renderPaymentMethodRows } from './shiftValues.tsx'

const MOVEMENT_STYLES = {
  ingreso: { label: 'Ingreso', pill: 'ok', sign: '+', tone: 'text-ok' },
  retiro: { label: 'Retiro', pill: 'warn', sign: '−', tone: 'text-bad' },
} as const

function CashMovements({ shift }: { shift: CashShift }) {
  const query = useQuery(cashMovementsQuery(shift.id))
  if (!query.error && !query.data?.length) return null
  return (
    <TitledCard title="Movimientos de caja del turno">
      <ScreenState keepsData query={query}>
        {(movements) => (
          <PlainList>
            {movements.map(({ id, tipo, motivo, actor, montoCentavos }) => {
              const { label, pill, sign, tone } = MOVEMENT_STYLES[tipo === 'ingreso' ? tipo : 'retiro']
              return (
                <PlainListItem
                  key={id}
                  end={
                    <span className={`figures font-semibold ${tone}`}>
                      {`${sign}${centsToMoney(montoCentavos, shift.moneda)}`}
                    </span>
                  }
                >
                  <Pill tone={pill}>{label}</Pill>
                  {motivo || 'Sin detalle'}
                  {actor && <span className="font-medium text-muted text-note">({actor})</span>}
                </PlainListItem>
              )
            })}
          </PlainList>
        )}
      </ScreenState>
    </TitledCard>
  )
}

export function OpenShiftPanel({ shift, writes, editable }: { shift: CashShift; writes: Writes; editable: boolean }) {
  const { cajaNombre, depositoNombre, abiertoPor } = shift
  const formatAmount = (cents: Cents) => centsToMoney(cents, shift.moneda)
  const [sold, expected, initial] = [
    formatAmount(shift.totalVendidoCentavos),
    formatAmount(shift.efectivoEsperadoCentavos),
    formatAmount(shift.saldoInicialCentavos),
  ]
  const sales = pluralize(shift.cantidadVentas, 'venta', 'ventas')
  useHandleMisplacedScans(() => writes.showError(SCANNED_CODE_ERROR))

  return (
    <>
      <TileRow>
        <StatTile
          label="Total vendido"
          value={sold}
          detail={`${sales} en este turno`}
          tone="green"
          icon={ConfirmIcon}
        />
        <StatTile
          label="Efectivo esperado"
          value={expected}
          detail={joinWithDots(cajaNombre, depositoNombre)}
          tone="violet"
          icon={WalletIcon}
        />
        <StatTile label="Saldo inicial" value={initial} detail={`Abierto por ${abiertoPor}`} icon={CreditCardIcon} />
      </TileRow>
      <div className="grid @3xl:auto-cols-fr @3xl:grid-flow-col gap-4">
        <TitledCard
          title={`Arqueo en vivo · ${cajaNombre}`}
          description={`Abierto por ${abiertoPor}${depositoNombre ? ` en ${depositoNombre}` : ''}`}
        >
          <dl className="flex flex-1 flex-col gap-3 px-4.5 pt-2 pb-4.5">
            <AmountRow label="Saldo inicial">{initial}</AmountRow>
            <AmountRow label={`Total vendido (${sales})`}>{sold}</AmountRow>
            {renderPaymentMethodRows(shift, 'pl-4 text-compact text-muted')}
            <AmountRow label="Ingresos manuales de caja" amountClassName="text-ok">
              {`+${formatAmount(shift.ingresosCajaCentavos)}`}
            </AmountRow>
            <AmountRow
              label="Retiros de caja"
              amountClassName="text-bad"
            >{`−${formatAmount(shift.retirosCajaCentavos)}`}</AmountRow>
            <AmountRow
              label="Efectivo esperado en caja"
              className="mt-auto border-t pt-3 font-semibold"
              amountClassName="font-bold text-figure"
            >
              {expected}
            </AmountRow>
          </dl>
        </TitledCard>
        {editable && (
          <div className="grid gap-4 print:hidden">
            <CashMovementForm shift={shift} writes={writes} />
            <ClosingForm shift={shift} writes={writes} />
          </div>
        )}
      </div>
      <CashMovements shift={shift} />
    </>
  )
}
