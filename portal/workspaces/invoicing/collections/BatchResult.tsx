import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { joinWithDots } from '#base/text.ts'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { formatAmount } from '../invoice/amounts.ts'

const MAX_ERRORS = 10

export function BatchResult({ applied, duplicates, failed, totalsByCurrency }: CollectionBatchResult) {
  const totals = totalsByCurrency.map(({ totalCents, currency }) => formatAmount(totalCents, currency))
  return (
    <div role="status">
      <div
        ref={announceToScreenReaders}
        className="wrap-anywhere grid gap-1 rounded-control bg-soft px-3 py-2 text-compact"
      >
        <p className="font-semibold">
          Imputados: {applied} · Duplicados omitidos: {duplicates} · Con error: {failed.length}
        </p>
        {totals.length > 0 && <p>{`Total aplicado: ${joinWithDots(...totals)}`}</p>}
        <ul className="text-bad empty:hidden">
          {failed.slice(0, MAX_ERRORS).map(({ index, reference, error }) => (
            <li key={index}>{`Fila ${index + 1} (${reference || 'sin ref'}): ${error}`}</li>
          ))}
        </ul>
      </div>
    </div>
  )
}
