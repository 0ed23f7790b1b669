import { expect, test } from 'vitest'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import type { User } from '../accounts.ts'
import { createDemo } from '../demo.ts'
import type { Filters } from './pageOf.ts'
import { type FilterableRecord, scopeOf } from './scopeOf.ts'

const demo = createDemo({ today: '2026-03-30' })
const admin = demo.users[0] as User

type Asker = { company?: string; access?: UserAccess }

function scope(filters: Filters, { company, access }: Asker = {}) {
  const session = { id: '', user: { ...admin, access }, organization: admin.organization, company: company ?? null }
  return scopeOf(demo, session, filters)
}

test.each<[Filters, period: string, previous: string]>([
  [{ periodo: '90d' }, '2025-12-31 2026-03-30', '2025-10-02 2025-12-30'],
  [{ periodo: '7d', desde: '2020-01-01', hasta: '2020-01-02' }, '2026-03-24 2026-03-30', '2026-03-17 2026-03-23'],
  [{ periodo: 'mes_actual' }, '2026-03-01 2026-03-30', '2026-02-01 2026-02-28'],
  [{ periodo: 'mes_anterior' }, '2026-02-01 2026-02-28', '2026-01-01 2026-01-31'],
  [{ periodo: 'anio_actual' }, '2026-01-01 2026-03-30', '2025-10-04 2025-12-31'],
  [{ desde: '2026-01-01', hasta: '2026-01-10' }, '2026-01-01 2026-01-10', '2025-12-01 2025-12-10'],
  [{ periodo: 'rango', desde: '2026-01-01', hasta: '2026-02-28' }, '2026-01-01 2026-02-28', '2025-11-01 2025-12-31'],
  [{ desde: '2026-03-29' }, '2026-03-29 2026-03-30', '2026-03-27 2026-03-28'],
])('%j is the period %s, and the previous one is %s', (filters, ...expected) => {
  const { period, previous } = scope(filters)
  expect([period, previous].map((days) => `${days?.desde} ${days?.hasta}`)).toEqual(expected)
})

const terminal = { processor: { platform: 'Payway' }, card: 'Visa', account: { platform: 'Galicia' } }
const RECORDS: Record<string, FilterableRecord> = {
  invoice: { company: 'insumos', date: '2026-03-10', store: { id: 'quilmes', number: '101', group: 'Locales' } },
  bill: { company: 'logistica', date: '2026-03-10', store: null, provider: { id: 'edesur' }, account: 'nacion' },
  check: { kind: 'check', company: 'insumos', date: '2024-05-02', account: 'galicia' },
  payout: { company: 'insumos', presented: '2026-03-27', payday: '2026-04-02', terminal },
  slip: { company: 'insumos', date: '2026-03-27', payday: '2026-04-02', terminal },
}

test.each<[Filters, Asker, string]>([
  [{}, {}, 'invoice bill slip'],
  [{ tipo_fecha: 'presentacion' }, {}, 'invoice bill payout slip'],
  [{ periodo: 'todo' }, { company: 'logistica' }, 'bill'],
  [{ periodo: 'todo', sociedad: 'insumos' }, { company: 'logistica' }, 'invoice check payout slip'],
  [{ periodo: 'todo', plataforma: 'Galicia' }, {}, 'invoice check'],
  [{ plataforma: 'edesur' }, {}, 'invoice bill'],
  [{ comercio: 'quilmes' }, {}, 'invoice slip'],
  [{}, { access: { comercios: ['101'] } }, 'invoice slip'],
  [{}, { access: { comercios: ['Locales'] } }, 'invoice slip'],
  [{ periodo: 'todo' }, { access: { comercios: ['101'] } }, 'invoice payout slip'],
  [{ periodo: 'todo', tarjeta: 'Cabal' }, {}, 'invoice bill check'],
  [
    { periodo: 'todo' },
    { access: { empresas: ['insumos'], comercios: ['103'], plataformas: ['Payway'] } },
    'payout slip',
  ],
])('the scope of %j, requested by %j, has: %s', (filters, asker, expected) => {
  const { matchesInPeriod } = scope(filters, asker)
  expect(Object.entries(RECORDS).flatMap(([name, record]) => (matchesInPeriod(record) ? name : []))).toEqual(
    expected.split(' '),
  )
})

test('the period of all time is that of its records, and has no previous period', () => {
  const { periodToShow, previous } = scope({ periodo: 'todo' })
  expect([periodToShow(Object.values(RECORDS)), previous]).toEqual([{ desde: '2024-05-02', hasta: '2026-04-02' }, null])
})

test.each<[Filters, number]>([
  [{ desde: '2026-02-30' }, 400],
  [{ desde: '2026-03-02', hasta: '2026-03-01' }, 400],
  [{ periodo: 'siempre' }, 400],
  [{ sociedad: 'otra' }, 404],
  [{ sociedad: 'logistica' }, 403],
])('%j gets an error response with %i', (filters, status) => {
  expect(() => scope(filters, { access: { empresas: ['insumos'] } })).toThrow(expect.objectContaining({ status }))
})
