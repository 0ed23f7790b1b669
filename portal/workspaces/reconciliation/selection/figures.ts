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

/** Returns both sides and their difference, formatted for the panel and the dialog. */
export function tallyFigures({ totals, currency }: Tally, t: Texts) {
  const names = sideAndDifferenceLabels(t)
  return (['banco', 'contabilidad', 'diferencia'] as const).map((key) => ({
    key,
    name: names[key],
    amount: formatCents(totals?.[key], currency),
    color: key === 'diferencia' ? differenceColor(totals?.diferencia) : undefined,
  }))
}
