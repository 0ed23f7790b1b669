import { formatCents } from '#locale/formatNumbers.ts'
import type { Workspace } from '../run/useWorkspace.ts'
import type { Tally } from '../totals.ts'
import type { Texts } from '../useReconciliationTexts.ts'

/** Returns the color of a difference, or undefined if it is unknown. */
export const differenceColor = (difference?: number | null) =>
  difference == null ? undefined : difference ? 'text-warn' : 'text-ok'

/** Returns the labels of both sides. A sales run compares sales with receipts, so neither side is called "bank". */
export const sideAndDifferenceLabels = ({ run, texts }: Workspace, t: Texts) => ({
  banco: run.tipo === 'ventas' ? texts.sideAShort : t.pair('Banco', 'Bank'),
  contabilidad: run.tipo === 'ventas' ? texts.sideBShort : t.pair('Contable', 'Accounting'),
  diferencia: t.pair('Diferencia', 'Difference'),
})

/** Returns both sides and their difference, formatted for the panel and the dialog. */
export function tallyFigures(workspace: Workspace, { totals, currency }: Tally, t: Texts) {
  const names = sideAndDifferenceLabels(workspace, t)
  return (['banco', 'contabilidad', 'diferencia'] as const).map((key) => ({
    key,
    name: names[key],
    amount: formatCents(totals?.[key], currency),
    color: key === 'diferencia' ? differenceColor(totals?.diferencia) : undefined,
  }))
}
