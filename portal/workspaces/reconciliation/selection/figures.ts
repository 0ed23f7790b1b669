import { formatCents } from '#locale/formatNumbers.ts'
import type { Texts } from '../texts.ts'
import type { Tally } from '../totals.ts'

/** No verdict without a figure. */
export const differenceColour = (difference?: number | null) =>
  difference == null ? undefined : difference ? 'text-warn' : 'text-ok'

export const figureNames = (t: Texts) => ({
  banco: t.pair('Banco', 'Bank'),
  contabilidad: t.pair('Contable', 'Accounting'),
  diferencia: t.pair('Diferencia', 'Difference'),
})

/** The two sides and their difference, as the panel and the dialog write them. */
export function tallyFigures({ totals, currency }: Tally, t: Texts) {
  const names = figureNames(t)
  return (['banco', 'contabilidad', 'diferencia'] as const).map((key) => ({
    key,
    name: names[key],
    amount: formatCents(totals?.[key], currency),
    colour: key === 'diferencia' ? differenceColour(totals?.diferencia) : undefined,
  }))
}
