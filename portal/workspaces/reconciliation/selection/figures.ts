import { formatCents } from '#locale/formatNumbers.ts'
import type { Tally } from '../totals.ts'
import type { Texts } from '../useReconciliationTexts.ts'

/** Returns the color of a difference, or undefined if it is unknown. */
export const differenceColor = (difference?: number | null) =>
  difference == null ? undefined : difference ? 'text-warn' : 'text-ok'

export const sideAndDifferenceLabels = (t: Texts) => ({
  banco: t.pair('Banco', 'Bank'),
  contabilidad: t.pair('Contable', 'Accounting'),
  diferencia: t.pair('Diferencia', 'Difference'),
})

/** Returns the totals of both sides and their difference, each with its label and color. */
export function labeledTotals({ totals, currency }: Tally, t: Texts) {
  const names = sideAndDifferenceLabels(t)
  return (['banco', 'contabilidad', 'diferencia'] as const).map((key) => ({
    key,
    name: names[key],
    amount: formatCents(totals?.[key], currency),
    color: key === 'diferencia' ? differenceColor(totals?.diferencia) : undefined,
  }))
}
