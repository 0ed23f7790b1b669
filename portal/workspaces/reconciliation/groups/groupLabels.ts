import { joinWithDots } from '#base/text.ts'
import type { ReconciliationGroup } from '#core/api/bankAccountingRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { movementsInGroup, sharedCurrency } from '../movements.ts'
import type { Texts } from '../useReconciliationTexts.ts'

export const groupNumberText = ({ numero }: Pick<ReconciliationGroup, 'numero'>, t: Texts) =>
  `${t.pair('Conciliación', 'Reconciliation')} ${numero ?? ''}`.trim()

export const groupHeading = (group: ReconciliationGroup, t: Texts) =>
  joinWithDots(groupNumberText(group, t), group.titulo)

export const authorName = ({ usuario }: Pick<ReconciliationGroup, 'usuario'>, t: Texts) =>
  usuario || t.pair('Equipo', 'Team')

/**
 * Returns a function that formats a group's amounts in the currency of its movements. These amounts are in currency
 * units, not in cents.
 */
export function createGroupAmountFormatter(group: ReconciliationGroup) {
  const currency = sharedCurrency(movementsInGroup(group))
  return (amount?: Units | null) => formatMoney(amount, currency)
}
