import { expect, test } from 'vitest'
import { periodClosePhrases } from '#locale/texts/periodClose.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { textsIn } from '#locale/translate.ts'
import { findPreviousRuns } from './close/periodRules.ts'
import {
  filterRuns,
  monthWindow,
  progressTone,
  sortByPriority,
  statusOfRun,
  trendBarTone,
} from './dashboard/progress.ts'
import { INITIAL_TERMS, parseContract } from './fees/contractTerms.ts'
import { progressOfRun } from './guide/progressOfRun.ts'
import { SAMPLE_GROUP, sampleMonthCounts, sampleRule, sampleRun } from './samples.fixture.ts'
import { walkthroughSteps } from './walkthrough/walkthroughSteps.ts'

test.each([
  [null, 0, null, 'neutral', 'bad'],
  [100, 0, 100, 'ok', 'ok'],
  [90, 5, 100, 'accent', 'ok'],
  [75, 0, 75, 'warn', 'accent'],
  [10, 5, 74, 'accent', 'warn'],
  [10, 5, 40, 'bad', 'warn'],
])(
  'with %s per cent confirmed, %s matches to review and %s per cent matched, the cell is %s and the bar is %s',
  (pct, propuestos, pctCruzado, cell, bar) => {
    expect([progressTone({ pct, propuestos, pctCruzado }), trendBarTone(pctCruzado ?? 0)]).toEqual([cell, bar])
  },
)

test('runs are searched, filtered and sorted by the active month, or by their own last month if they lack it', () => {
  const statuses = [
    { corrida: 'done', nombre: 'Caja', origen_banco: 'GALICIA', mensual: [sampleMonthCounts('2025-01', 9, 0, 0)] },
    { corrida: 'waiting', nombre: 'Sueldos', mensual: [sampleMonthCounts('2025-01', 7, 2, 0)] },
    {
      corrida: 'stopped',
      nombre: 'Vieja',
      mensual: [sampleMonthCounts('2024-10', 0, 0, 50), sampleMonthCounts('2024-11', 1, 0, 2)],
    },
  ].map((run) => statusOfRun(run, '2025-01'))
  const ids = (list: typeof statuses) => list.map(({ run }) => run.corrida)
  expect(ids(filterRuns(statuses, ' Gali ', false, '2025-01'))).toEqual(['done'])
  expect(ids(filterRuns(statuses, '', true, '2025-01'))).toEqual(['waiting', 'stopped'])
  expect(ids(sortByPriority(statuses))).toEqual(['stopped', 'waiting', 'done'])
  expect(monthWindow('2025-01', 3)).toEqual(['2024-11', '2024-12', '2025-01'])
})

test.each([
  [{}, false],
  [{ movimientos_banco: 4 }, true],
  [{ movimientos_banco: 4, propuestos: 1 }, false],
  [{ movimientos_banco: 4, pendientes_contabilidad: 1 }, false],
])('a run without `actividad` and with the summary %o is complete: %s', (resumen, complete) => {
  expect(progressOfRun({ resumen }).complete).toBe(complete)
})

test('only earlier runs of the same account can be carried forward, newest first', () => {
  const current = sampleRun('march')
  const runs = [
    sampleRun('april', { desde: '2026-04-01' }),
    current,
    sampleRun('stranger', { asociacion: 'bbva', desde: '2026-02-15' }),
    sampleRun('january', { desde: '2026-01-01' }),
    sampleRun('february', { desde: '2026-02-01' }),
  ]
  expect(findPreviousRuns(runs, current).map(({ label }) => label)).toEqual([
    'Galicia en pesos (2026-02)',
    'Galicia en pesos (2026-01)',
  ])
})

test.each([
  [
    { fee: '0,125', vat: ' 21 ', platform: ' Payway ', medium: 'debito' as const },
    { arancelBp: 13, ivaSobreArancelBp: 2100, plataforma: 'payway', medioPago: 'debito' },
  ],
  [
    { fee: '1.005', term: '2,5', tolerance: '0,1' },
    { arancelBp: 101, slaDiasHabiles: 3, toleranciaBp: 10 },
  ],
  [
    { fee: '', term: '', tolerance: '0' },
    { arancelBp: 0, slaDiasHabiles: 0, toleranciaBp: 5 },
  ],
])('the contract terms %o are sent as %o', (typed, sent) => {
  expect(parseContract({ ...INITIAL_TERMS, ...typed })).toMatchObject(sent)
})

test.each([{ fee: 'abc' }, { fee: '1.000,5' }, { vat: ',' }, { term: '-1' }, { tolerance: 'x' }])(
  'with %o, no contract is saved',
  (typed) => {
    expect(parseContract({ ...INITIAL_TERMS, ...typed })).toBeUndefined()
  },
)

test('all rules after the sixth share one step, and a rule without an example shows the groups with its title', () => {
  const data = {
    desglose_reglas: [1, 2, 3, 4, 5, 6, 7, 8].map(sampleRule),
    grupos: [{ ...SAMPLE_GROUP, titulo: 'Regla 2' }],
  }
  const steps = walkthroughSteps(data, textsIn('es', reconciliationPhrases, periodClosePhrases))
  expect(steps).toHaveLength(12)
  expect(steps[9]).toMatchObject({ title: 'Otras 2 reglas', count: 15 })
  expect(steps.filter(({ matches }) => matches?.length).map(({ key }) => key)).toEqual(['rule-r2'])
})
