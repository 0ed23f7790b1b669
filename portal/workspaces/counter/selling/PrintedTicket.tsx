import { createPortal } from 'react-dom'
import { capitalize, joinWithDots } from '#base/text.ts'
import { useChosenCompany, useCurrentUser } from '#core/session.ts'
import { formatRecordedDay } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import { AmountRow } from '../AmountRow.tsx'
import { isSaleCompleted, type PosSale, paymentMethodLabel } from '../records.ts'
import './PrintedTicket.css'

/** The receipt of a sale for the printer. While it is mounted, nothing else on the page is printed. */
export function PrintedTicket({ sale }: { sale: PosSale }) {
  const user = useCurrentUser()
  const shop = useChosenCompany()?.nombre ?? user?.org
  const formatAmount = (cents: Cents) => centsToMoney(cents, sale.moneda)
  return createPortal(
    <article className="printed-ticket text-caption">
      <header className="text-center">
        <p className="font-bold">{capitalize(shop)}</p>
        <h2 className="text-heading">Venta #{sale.numero}</h2>
        {!isSaleCompleted(sale) && <p className="font-bold">ANULADA</p>}
        <p>{joinWithDots(formatRecordedDay(sale.fecha), sale.actor)}</p>
        <p>{joinWithDots(sale.clienteNombre, sale.clienteDoc)}</p>
      </header>
      <div>
        {sale.items?.map((item) => (
          <div key={item.lineNo} className="break-inside-avoid">
            <p className="wrap-anywhere">{item.nombre}</p>
            <dl>
              <AmountRow label={`${formatQuantity(item.cantidad)} × ${formatAmount(item.precioUnitarioCentavos)}`}>
                {formatAmount(item.subtotalCentavos)}
              </AmountRow>
            </dl>
          </div>
        ))}
      </div>
      <dl>
        {sale.descuentoCentavos > 0 && (
          <>
            <AmountRow label="Subtotal">{formatAmount(sale.subtotalCentavos)}</AmountRow>
            <AmountRow label="Descuento">{formatAmount(-sale.descuentoCentavos)}</AmountRow>
          </>
        )}
        <AmountRow label="Total" className="font-bold text-card">
          {formatAmount(sale.totalCentavos)}
        </AmountRow>
        {sale.pagos?.map(({ payNo, medio, montoCentavos }) => (
          <AmountRow key={payNo} label={paymentMethodLabel(medio)}>
            {formatAmount(montoCentavos)}
          </AmountRow>
        ))}
        {sale.vueltoCentavos > 0 && <AmountRow label="Vuelto">{formatAmount(sale.vueltoCentavos)}</AmountRow>}
      </dl>
      <p className="text-center">Documento no válido como factura</p>
    </article>,
    document.body,
  )
}
