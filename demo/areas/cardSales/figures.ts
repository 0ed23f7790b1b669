// Sums of card sales. A sum is null if there are no sales, and a cost is null if the user may not see it.
import { hasPermission } from '#core/access.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'

export const maySeeCosts = ({ session }: Scope) => hasPermission(session.user.access, 'ver_impuestos')

/**
 * A sale with null installments is neither financed nor a single payment, so the two groups may
 * not add up to all sales.
 */
export const isFinanced = ({ installments }: CardSale) => installments !== null && installments > 1
export const isSinglePayment = ({ installments }: CardSale) => installments !== null && installments <= 1
/**
 * The count is an index into the two special names: 0 gives 'Contado', 1 gives '1 pago', and 3
 * falls through to '3 cuotas'.
 */
export const installmentPlanName = ({ installments: count }: CardSale) =>
  count === null ? 'Sin plan informado' : (['Contado', '1 pago'][count] ?? `${count} cuotas`)

/**
 * Rounds to four decimals: 1 of 3 gives 333333 / 1e4 = 33.3333. The result is null if the whole is
 * zero or negative, as when refunds outweigh the sales.
 */
export const percent = (part: number, whole: number) => (whole > 0 ? Math.round((part / whole) * 1e6) / 1e4 : null)

export const salesTotals = (sales: CardSale[]) => ({
  operaciones: sales.length,
  bruto_vendido: sales.length ? centsToUnits(sumGrossCents(sales)) : null,
  ticket_promedio: sales.length ? centsToUnits(sumGrossCents(sales) / sales.length) : null,
})

export function installmentTotals(sales: CardSale[]) {
  const financed = sales.filter(isFinanced)
  return {
    en_cuotas_bruto: salesTotals(financed).bruto_vendido,
    pct_en_cuotas: percent(sumGrossCents(financed), sumGrossCents(sales)),
  }
}

export function financingCosts(scope: Scope, sales: CardSale[]) {
  // Zero stands both for a user without the permission and for sales without a cost. Both become
  // null below, so the response does not tell them apart.
  const cents = maySeeCosts(scope) ? sumOf(sales, ({ financingCents }) => financingCents) : 0
  return {
    costo_financiero: cents ? centsToUnits(cents) : null,
    alicuota_financiacion: cents ? percent(cents, sumGrossCents(sales)) : null,
  }
}
