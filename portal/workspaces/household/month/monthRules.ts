/*
 * Holds the rules of the month view that need no React: which movements a filter keeps, which tone
 * a budget gets, and how movements become CSV rows.
 */
import type { PersonalCategoryBudget, PersonalMovement } from '#core/api/personalFinanceRecords.ts'
import { type CsvFile, formatDecimalCell } from '#workspaces/shared/analytics/record/exports.ts'
import { PAYMENT_METHOD_LABELS } from '../householdLabels.ts'

/**
 * The filters overlap: `card` looks at the payment method and ignores `kind`, so a credit expense
 * appears under both `expense` and `card`.
 */
export const MOVEMENT_FILTERS: Array<{
  value: string
  label: string
  matches: (movement: PersonalMovement) => boolean
}> = [
  { value: 'all', label: 'Todos', matches: () => true },
  { value: 'expense', label: 'Gastos', matches: ({ kind }) => kind === 'expense' },
  { value: 'income', label: 'Ingresos', matches: ({ kind }) => kind === 'income' },
  { value: 'card', label: 'Tarjeta', matches: ({ paymentMethod }) => paymentMethod === 'credito' },
]

/**
 * The order matters, because anything above 100 would also pass the second test. 79.9 is `ok`, 80
 * and 100 are `warn`, and 100.1 is `bad`. Below 80 or without a percentage, the tone depends only
 * on whether a limit exists.
 */
export function budgetTone({ pctUsed, limitCents }: Pick<PersonalCategoryBudget, 'pctUsed' | 'limitCents'>) {
  if (pctUsed != null && pctUsed > 100) return 'bad'
  if (pctUsed != null && pctUsed >= 80) return 'warn'
  return limitCents == null ? 'accent' : 'ok'
}

export const formatInstallmentNumber = ({ installmentNumber, installmentsTotal }: PersonalMovement) =>
  installmentsTotal > 1 ? `${installmentNumber}/${installmentsTotal}` : '1/1'

/**
 * Amounts are written in currency units without an added sign, so the «Tipo» column tells income
 * from expense. A payment method without a label is exported under its raw value.
 */
export const exportMovementsCsv = (movements: PersonalMovement[], month: string, currency: string): CsvFile => ({
  name: `finanzas-personales-${month}-${currency.toLowerCase()}.csv`,
  dialect: 'semicolonQuoted',
  lines: [
    ['Fecha', 'Tipo', 'Descripción', 'Categoría', 'Medio', 'Cuota', 'Moneda', 'Impacto mes'],
    ...movements.map((movement) => [
      movement.date,
      movement.kind === 'income' ? 'Ingreso' : 'Gasto',
      movement.title,
      movement.category,
      PAYMENT_METHOD_LABELS[movement.paymentMethod] ?? movement.paymentMethod,
      formatInstallmentNumber(movement),
      movement.currency,
      formatDecimalCell(movement.monthImpactCents / 100),
    ]),
  ],
})
