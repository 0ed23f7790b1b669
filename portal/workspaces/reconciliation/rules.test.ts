import { expect, test } from 'vitest'
import { periodChoices, runPeriodLabel } from './comparison/runPeriods.ts'
import { isReconciliationMovement, membersOf } from './movements.ts'
import { reconciliationTexts } from './reconciliationTexts.ts'
import { movement, runEntry, SAMPLE_GROUP } from './samples.fixture.ts'
import { selectionTotals, sideProgress, tallyMovements } from './totals.ts'

test('a selection is added up in cents, and side B is multiplied by its sign', () => {
  const rows = [movement('banco', '1', 10), movement('banco', '2', 20), movement('contabilidad', '1', -30)]
  expect(selectionTotals(rows)).toEqual({
    banco: 30,
    contabilidad: -30,
    creditos: 30,
    debitos: 30,
    diferencia: 60,
    cantidad: 3,
  })
  expect(selectionTotals(rows, -1).diferencia).toBe(0)
})

test.each([
  [[movement('banco', '1', 0.5)], /importe válido/],
  [membersOf({ ...SAMPLE_GROUP, banco: [{ id: '1', fecha: '', concepto: '' }] }), /importe válido/],
  [[movement('banco', '1', Number.MAX_SAFE_INTEGER), movement('contabilidad', '1', -1)], /precisión/],
  [[movement('banco', '1', 1, { moneda: 'usd' }), movement('banco', '2', 1, { moneda: 'ARS' })], /distintas monedas/],
])('rows that cannot be added up result in a message instead of totals (%#)', (rows, sentence) => {
  expect(tallyMovements(rows)).toEqual({ problem: expect.stringMatching(sentence) })
})

test('group members take their side from the list that contains them, and their cents from their amount', () => {
  expect(membersOf(SAMPLE_GROUP)).toMatchObject([
    { lado: 'banco', importe_centavos: 1050, estado: 'confirmado' },
    { lado: 'contabilidad', importe_centavos: 400 },
  ])
})

test.each([{ saldo: undefined }, { estado: 'otro' }, { importe_centavos: 1.5 }, { grupo: 3 }, { lado: 'c' }])(
  'a row with %o is not a valid movement',
  (fault) => {
    const row = movement('banco', '1', 100)
    expect([row, { ...row, ...fault }].map(isReconciliationMovement)).toEqual([true, false])
  },
)

test('progress is rounded down, and is null without movements', () => {
  const none = { total: 0, confirmados: 0, propuestos: 0, pendientes: 0 }
  expect(sideProgress(none, none)).toMatchObject({ pct: null, pctCruzado: null })
  expect(sideProgress({ ...none, total: 2, confirmados: 2 }, { ...none, total: 1, propuestos: 1 })).toMatchObject({
    pct: 66,
    pctCruzado: 100,
  })
})

test.each([
  ['2024-02-01', '2024-02-29', 'Febrero de 2024'],
  ['2024-02-01', '2024-02-28', '01/02/2024 – 28/02/2024'],
  ['2025-01-01T00:00:00Z', '2025-12-31T00:00:00Z', 'Año 2025'],
  ['2025-01-01', '2025-03-31', 'Ene – Mar 2025'],
  ['2024-11-01', '2025-02-28', 'Nov 2024 – Feb 2025'],
  ['2025-01-01', null, 'Corrida r'],
])('the period from %s to %s is "%s"', (desde, hasta, label) => {
  expect(runPeriodLabel(runEntry('r', { desde, hasta }), 'es')).toBe(label)
})

test("the current run represents its period, at the position of that period's first run", () => {
  const current = runEntry('again')
  const runs = [
    runEntry('first'),
    runEntry('april', { hasta: '2026-04-30' }),
    runEntry('x', { asociacion: 'bbva', hasta: null }),
    current,
  ]
  expect(periodChoices(runs, current).map(({ id }) => id)).toEqual(['again', 'april'])
})

test('an unknown type uses the texts of a bank reconciliation, and its prompts are in Spanish for Portuguese too', () => {
  expect(reconciliationTexts('otro', 'pt').step2AiPrompt('Galicia', 1234)).toMatch(
    /^Agrupá por patrón los 1234 movimientos pendientes del banco \(Galicia\)/,
  )
})
