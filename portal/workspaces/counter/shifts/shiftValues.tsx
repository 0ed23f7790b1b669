import { Pill } from '#core/ui/Pill.tsx'
import { centsToMoney } from '../../shared/figures.ts'
import { AmountRow } from '../AmountRow.tsx'
import { type CashShift, isShiftOpen, PAYMENT_METHODS, type PosPaymentMethod, paymentMethodLabel } from '../records.ts'

export const ShiftStatePill = ({ shift, openLabel = 'Abierto' }: { shift: CashShift; openLabel?: string }) =>
  isShiftOpen(shift) ? <Pill tone="ok">{openLabel}</Pill> : <Pill>Cerrado</Pill>

export const formatAmountAndCountSold = (shift: CashShift) =>
  `${centsToMoney(shift.totalVendidoCentavos, shift.moneda)} (${shift.cantidadVentas})`

export const renderCashDifference = ({ diferenciaCentavos: cents, moneda }: CashShift) => (
  <span className={cents && cents < 0 ? 'text-bad' : undefined}>{centsToMoney(cents, moneda)}</span>
)

/** Returns a row for each payment method that was used in the shift. */
export const renderPaymentMethodRows = ({ totalesPorMedio: totals, moneda }: CashShift, className?: string) =>
  (Object.keys(PAYMENT_METHODS) as PosPaymentMethod[])
    .filter((method) => (totals?.[method] ?? 0) > 0)
    .map((method) => (
      <AmountRow key={method} label={paymentMethodLabel(method)} className={className}>
        {centsToMoney(totals[method], moneda)}
      </AmountRow>
    ))
