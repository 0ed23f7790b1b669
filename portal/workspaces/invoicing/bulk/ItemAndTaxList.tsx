import { joinWithDots } from '#base/text.ts'
import type { ImportItem, ImportRowDetail } from '#core/api/invoicing/batchRecords.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { formatAmount } from '../invoice/amounts.ts'

type Props = Pick<ImportRowDetail, 'items' | 'taxes' | 'currency'> & {
  /** The text for a line without a VAT rate. */
  unknownVat: string
}

function describeItem({ quantity, priceIncludesVat, vatBp, discountBp }: ImportItem, unknownVat: string) {
  const rate = vatBp == null ? unknownVat : `IVA ${vatBp / 100}%`
  return joinWithDots(
    `Cantidad: ${quantity || 'Por revisar'}`,
    priceIncludesVat ? 'IVA incluido' : rate,
    discountBp && `Descuento ${discountBp / 100}%`,
  )
}

/**
 * The lines and the other taxes of a voucher. If the currency is unknown, no amounts are shown, because they would look
 * like pesos.
 */
export function ItemAndTaxList({ items, taxes, currency, unknownVat }: Props) {
  return (
    <ul className="wrap-anywhere divide-y border-y">
      {[...items.entries()].map(([index, item]) => (
        <li key={index} className="flex items-start justify-between gap-4 py-2.5">
          <div className="min-w-0">
            {trimmedText(item.description) || 'Concepto por revisar'}
            <p className="text-caption text-muted">{describeItem(item, unknownVat)}</p>
          </div>
          <div className="figures shrink-0 text-right">
            <span>{currency ? formatAmount(item.priceCents, currency) : 'Moneda por revisar'}</span>
            <p className="text-caption text-muted">Precio unitario</p>
          </div>
        </li>
      ))}
      {[...taxes.entries()].map(([index, { description, amountCents }]) => (
        <li key={index} className="py-2.5 text-compact">
          {`${trimmedText(description)} · ${currency ? formatAmount(amountCents, currency) : 'Por revisar'}`}
        </li>
      ))}
    </ul>
  )
}
