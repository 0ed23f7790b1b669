/*
 * Tests the household rules by calling their functions directly, without rendering a component.
 * The cases concentrate on limits: budget percentages, instalment counts, billing days and
 * characters that are special in a CSV file.
 */
import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { createBlankMovement, type MovementDraft, toMovementBody } from './forms/movementDraft.ts'
import { RENT, sampleMovement } from './household.fixture.ts'
import { budgetTone, exportMovementsCsv } from './month/monthRules.ts'
import { toPaymentMovement } from './subscriptions/subscriptionRules.ts'

test('a budget is marked as nearly used from 80 %, and as exceeded above 100 %', () => {
  // Both 80 and 100 belong to "warn"; only 101 is "bad". A budget without a limit has no
  // percentage and gets "accent".
  const tones = [79, 80, 100, 101].map((pctUsed) => budgetTone({ pctUsed, limitCents: 1 }))
  expect(tones).toEqual(['ok', 'warn', 'warn', 'bad'])
  expect(budgetTone({ pctUsed: null, limitCents: null })).toBe('accent')
})

// Each row alters a credit purchase in six instalments. An income loses the instalments but keeps
// the card, while cash loses both.
test.each<[Partial<MovementDraft>, number, string]>([
  [{}, 6, 'Visa'],
  [{ instalments: null }, 1, 'Visa'],
  [{ instalments: -2 }, 1, 'Visa'],
  [{ kind: 'income' }, 1, 'Visa'],
  [{ paymentMethod: 'efectivo' }, 1, ''],
])(
  'a card purchase in six instalments, changed by %o, is sent with %i instalments and card "%s"',
  (some, installmentsTotal, cardName) => {
    // `some` is spread last so that it wins. The spaces around "Visa" check that the name is
    // trimmed.
    const draft = {
      ...createBlankMovement('', 'USD'),
      paymentMethod: 'credito',
      instalments: 6,
      cardName: ' Visa ',
      ...some,
    }
    expect(toMovementBody(draft, 100)).toMatchObject({ amountCents: 100, currency: 'USD', installmentsTotal, cardName })
  },
)

test('the billing day of a subscription always results in a valid date', () => {
  // February 2026 has 28 days, so 31 becomes 28, 5 stays, and -3 is raised to 1.
  const payments = [31, 5, -3].map((billingDay) =>
    toPaymentMovement({ ...RENT, billingDay, currency: 'USD' }, '2026-02'),
  )
  expect(payments.map(({ date }) => date)).toEqual(['2026-02-28', '2026-02-05', '2026-02-01'])
  expect(payments[0]).toMatchObject({ kind: 'expense', amountCents: 500_000, currency: 'USD' })
})

test('the CSV file quotes every cell and has decimal points', () => {
  // The first title checks that an inner quote is doubled. The second checks that a leading "="
  // gets an apostrophe, so that a spreadsheet reads it as text and not as a formula.
  const rows = [
    sampleMovement('Tele 50"', { installmentNumber: 2, installmentsTotal: 3 }),
    sampleMovement('=1', { kind: 'income' }),
  ]
  const { name, lines, dialect = 'comma' } = exportMovementsCsv(rows, '2026-11', 'USD')
  expect(name).toBe('finanzas-personales-2026-11-usd.csv')
  // `slice(1)` skips the header row. The 1250 cents of the samples appear as 12.50.
  expect(formatCsv(lines, dialect).split('\r\n').slice(1)).toEqual([
    '"2026-12-03";"Gasto";"Tele 50""";"Compras";"Débito";"2/3";"ARS";"12.50"',
    `"2026-12-03";"Ingreso";"'=1";"Compras";"Débito";"1/1";"ARS";"12.50"`,
  ])
})
