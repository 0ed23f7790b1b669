import type { ReactNode } from 'react'
import type { ReconciliationRule, ReconciliationRun } from '#core/api/bankAccountingRecords.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { FormatRunTotal } from '../run/useMovementPages.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { RuleExample } from './RuleExample.tsx'

export type RuleProps = {
  rule: ReconciliationRule
  data: ReconciliationRun
  /** Whether the run cannot be changed now. The texts then ask to check its source data, and the results are hidden. */
  review: boolean
  formatTotal: FormatRunTotal
}

const Topic = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="grid grid-cols-1 gap-1.5">
    <h4 className="font-semibold text-caption text-muted">{title}</h4>
    {children}
  </section>
)

export function RuleExplanation({ rule, data, review, formatTotal }: RuleProps) {
  const t = useReconciliationTexts()
  const entry = data.historial?.find(({ id }) => id === data.corrida)
  const labels = {
    banco: entry?.origen_banco || t.pair('Primera fuente', 'First source'),
    contabilidad: entry?.origen_empresa || t.pair('Tu sistema', 'Your system'),
  }
  const results = [
    ['propuestos', t.pair('Por revisar', 'To review')],
    ['confirmados', t.pair('Confirmadas', 'Confirmed')],
    ['movimientos_banco', labels.banco],
    ['movimientos_contabilidad', labels.contabilidad],
  ] as const
  return (
    <div className="wrap-anywhere grid grid-cols-1 gap-4 px-4 pb-4 @xl:pl-14 text-compact">
      <Topic title={t.pair('Qué hace esta regla', 'What this rule does')}>
        <p className="whitespace-pre-line">
          {rule.detalle ||
            t.pair(
              'Todavía no tenemos una explicación guardada de esta regla.',
              'No explanation has been saved for this rule yet.',
            )}
        </p>
      </Topic>
      <Topic title={t.pair('Qué debe cumplirse', 'What must be true')}>
        {rule.condiciones?.length ? (
          <ul className="grid gap-1">
            {[...new Set(rule.condiciones)].map((condition) => (
              <li key={condition} className="flex gap-2 whitespace-pre-line">
                <CheckIcon className="mt-px shrink-0 text-ok" />
                {condition}
              </li>
            ))}
          </ul>
        ) : (
          t.pair(
            'Las condiciones no están detalladas. Necesitamos completarlas antes de dar sus coincidencias por correctas.',
            'Detailed conditions are missing. They need to be completed before its matches can be considered correct.',
          )
        )}
      </Topic>
      <Topic title={t.pair('Un ejemplo con tus movimientos', 'An example using your transactions')}>
        {rule.ejemplo ? (
          <RuleExample
            example={rule.ejemplo}
            labels={labels}
            sales={data.tipo === 'ventas'}
            formatTotal={formatTotal}
          />
        ) : (
          t.pair(
            'Esta regla todavía no encontró una coincidencia para mostrar como ejemplo.',
            'This rule has not found a match to show as an example yet.',
          )
        )}
      </Topic>
      <Topic title={t.pair('Resultado en esta comparación', 'Results in this comparison')}>
        {review ? (
          t.pair(
            'Volveremos a comprobar los resultados cuando los datos estén completos.',
            'Results will be checked again once source data is complete.',
          )
        ) : (
          <dl className="grid @xl:grid-cols-4 grid-cols-2 gap-2">
            {results.map(([field, name]) => (
              <div key={field}>
                <dt className="text-caption text-muted">{name}</dt>
                <dd className="figures text-heading">{formatNumber(rule[field] ?? 0)}</dd>
              </div>
            ))}
          </dl>
        )}
      </Topic>
    </div>
  )
}
