import { announce } from '#base/announce.ts'
import { joinWithDots } from '#base/text.ts'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { formatAmount } from '../invoice/amounts.ts'

const MAX_ERRORS = 10

export function RowErrors({ errors }: { errors: string[] }) {
  const more = errors.length - MAX_ERRORS
  return (
    <ul className="text-bad empty:hidden">
      {errors.slice(0, MAX_ERRORS).map((error) => (
        <li key={error}>{error}</li>
      ))}
      {more > 0 && <li>Y {more} más.</li>}
    </ul>
  )
}

/** `lines` has the line number of each row in the text that was sent. */
export type SentBatch = CollectionBatchResult & { lines: number[] }

export function BatchResult({ applied, duplicates, failed, totalsByCurrency, lines }: SentBatch) {
  const totals = totalsByCurrency.map(({ totalCents, currency }) => formatAmount(totalCents, currency))
  return (
    <div role="status">
      <div ref={announce} className="wrap-anywhere grid gap-1 rounded-control bg-soft px-3 py-2 text-compact">
        <p className="font-semibold">
          Imputados: {applied} · Duplicados omitidos: {duplicates} · Con error: {failed.length}
        </p>
        {totals.length > 0 && <p>{`Total aplicado: ${joinWithDots(...totals)}`}</p>}
        <RowErrors
          errors={failed.map(
            ({ index, reference, error }) => `Fila ${lines[index]} (${reference || 'sin ref'}): ${error}`,
          )}
        />
      </div>
    </div>
  )
}
