import { formatCents } from '#locale/formatNumbers.ts'
import type { Workspace } from '../run/useWorkspace.ts'
import type { Tally } from '../totals.ts'
import type { Texts } from '../useReconciliationTexts.ts'

/** No verdict without a figure. */
export const differenceColour = (difference?: number | null) =>
  difference == null ? undefined : difference ? 'text-warn' : 'text-ok'

/** Sales are compared with their receipts, and neither is a bank's. */
export const figureNames = ({ run, texts }: Workspace, t: Texts) => ({
  banco: run.tipo === 'ventas' ? texts.sideAShort : t.pair('Banco', 'Bank'),
  contabilidad: run.tipo === 'ventas' ? texts.sideBShort : t.pair('Contable', 'Accounting'),
  diferencia: t.pair('Diferencia', 'Difference'),
})

/** The two sides and their difference, as the panel and the dialog write them. */
export function tallyFigures(workspace: Workspace, { totals, currency }: Tally, t: Texts) {
  const names = figureNames(workspace, t)
  return (['banco', 'contabilidad', 'diferencia'] as const).map((key) => ({
    key,
    name: names[key],
    amount: formatCents(totals?.[key], currency),
    colour: key === 'diferencia' ? differenceColour(totals?.diferencia) : undefined,
  }))
}
