import { expect, test } from 'vitest'
import { periodChoices, runPeriodLabel } from './comparison/runPeriods.ts'
import { isReconciliationMovement, movementsInGroup } from './movements.ts'
import { reconciliationTexts } from './reconciliationTexts.ts'
import { SAMPLE_GROUP, sampleRun, sampleRunMovement } from './samples.fixture.ts'
import { selectionTotals, sideProgress, trySumMovements } from './totals.ts'

test('a selection is added up in cents, and side B is multiplied by its sign', () => {
  const rows = [
    sampleRunMovement('banco', '1', 10),
    sampleRunMovement('banco', '2', 20),
    sampleRunMovement('contabilidad', '1', -30),
  ]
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
  [[sampleRunMovement('banco', '1', 0.5)], /importe válido/],
  [movementsInGroup({ ...SAMPLE_GROUP, banco: [{ id: '1', fecha: '', concepto: '' }] }), /importe válido/],
  [[sampleRunMovement('banco', '1', Number.MAX_SAFE_INTEGER), sampleRunMovement('contabilidad', '1', -1)], /precisión/],
  [
    [sampleRunMovement('banco', '1', 1, { moneda: 'usd' }), sampleRunMovement('banco', '2', 1, { moneda: 'ARS' })],
    /distintas monedas/,
  ],
])('rows that cannot be added up result in a message instead of totals (%#)', (rows, sentence) => {
  expect(trySumMovements(rows)).toEqual({ problem: expect.stringMatching(sentence) })
})

test('group members take their side from the list that contains them, and their cents from their amount', () => {
  expect(movementsInGroup(SAMPLE_GROUP)).toMatchObject([
    { lado: 'banco', importe_centavos: 1050, estado: 'confirmado' },
    { lado: 'contabilidad', importe_centavos: 400 },
  ])
})

test.each([{ saldo: undefined }, { estado: 'otro' }, { importe_centavos: 1.5 }, { grupo: 3 }, { lado: 'c' }])(
  'a row with %o is not a valid movement',
  (fault) => {
    const row = sampleRunMovement('banco', '1', 100)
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
  expect(runPeriodLabel(sampleRun('r', { desde, hasta }), 'es')).toBe(label)
})

test("the current run represents its period, at the position of that period's first run", () => {
  const current = sampleRun('again')
  const runs = [
    sampleRun('first'),
    sampleRun('april', { hasta: '2026-04-30' }),
    sampleRun('x', { asociacion: 'bbva', hasta: null }),
    current,
  ]
  expect(periodChoices(runs, current).map(({ id }) => id)).toEqual(['again', 'april'])
})

test('an unknown type uses the texts of a bank reconciliation, and its prompts are in Spanish for Portuguese too', () => {
  expect(reconciliationTexts('otro', 'pt').step2AiPrompt('Galicia', 1234)).toMatch(
    /^Agrupá por patrón los 1234 movimientos pendientes del banco \(Galicia\)/,
  )
})
