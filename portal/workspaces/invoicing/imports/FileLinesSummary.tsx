import type { ImportBatch } from '#core/api/invoicing/batchRecords.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { formatCount } from '../invoice/amounts.ts'
import { CollapsibleSection } from '../parts/CollapsibleSection.tsx'

/** Shows what happened to all lines of the file, so that no line stays unbilled without the user noticing. */
export function FileLinesSummary({ coverage }: Pick<ImportBatch, 'coverage'>) {
  if (!coverage) {
    return <Warning>Revisá nuevamente el archivo para comprobar todos sus renglones antes de cargarlo.</Warning>
  }
  const { units, included, discarded, exclusions } = coverage
  return (
    <section className="grid grid-cols-1 gap-1 border-y py-3 text-compact">
      <h3 className="font-semibold">Revisión completa del archivo</h3>
      <p className="text-muted">
        {formatCount(units)} renglones revisados · {formatCount(included)} vinculados a comprobantes ·{' '}
        {formatCount(discarded)} separados con motivo.
      </p>
      {exclusions.length > 0 && (
        <CollapsibleSection summary="Revisar lo que no se factura" startsOpen={false}>
          <ul className="wrap-anywhere grid max-h-64 gap-1.5 overflow-y-auto pl-5.5 text-muted">
            {[...exclusions.entries()].map(([index, { file, unit, reason }]) => (
              <li key={index}>
                {file} · Renglón {unit}: {reason}
              </li>
            ))}
          </ul>
        </CollapsibleSection>
      )}
    </section>
  )
}
