import { joinWithDots } from '#base/text.ts'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { type CashShift, isShiftOpen } from '../records.ts'
import {
  formatAmountAndCountSold,
  renderCashDifference,
  renderPaymentMethodRows,
  ShiftStatePill,
} from './shiftValues.tsx'

export function CashShiftDrawer({ shift, onClose }: { shift: CashShift; onClose: () => void }) {
  const formatAmount = (cents?: Cents) => centsToMoney(cents, shift.moneda)
  const methods = renderPaymentMethodRows(shift)
  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={joinWithDots(shift.cajaNombre, shift.depositoNombre)}
      subtitle={`Abierto ${formatDateTime(shift.abiertoAt)} por ${shift.abiertoPor}`}
      badge={<ShiftStatePill shift={shift} openLabel="Turno abierto" />}
      amount={formatAmount(shift.totalVendidoCentavos)}
    >
      <DetailSection title="Arqueo de caja">
        <DetailFieldGrid>
          <DetailField label="Saldo inicial" value={formatAmount(shift.saldoInicialCentavos)} mono />
          <DetailField label="Total vendido" value={formatAmountAndCountSold(shift)} mono />
          <DetailField label="Ingresos de caja" value={formatAmount(shift.ingresosCajaCentavos)} mono />
          <DetailField label="Retiros de caja" value={formatAmount(shift.retirosCajaCentavos)} mono />
          <DetailField label="Efectivo esperado" value={formatAmount(shift.efectivoEsperadoCentavos)} mono />
          <DetailField label="Efectivo contado" value={formatAmount(shift.efectivoContadoCentavos)} mono />
          <DetailField label="Diferencia de arqueo" value={renderCashDifference(shift)} mono />
          {!isShiftOpen(shift) && (
            <DetailField label="Cierre" value={joinWithDots(formatDateTime(shift.cerradoAt), shift.cerradoPor)} />
          )}
          {shift.notasCierre && <DetailField label="Notas de cierre" value={shift.notasCierre} full />}
        </DetailFieldGrid>
      </DetailSection>
      {methods.length > 0 && (
        <DetailSection title="Totales por medio de pago">
          <dl className="grid gap-2">{methods}</dl>
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
