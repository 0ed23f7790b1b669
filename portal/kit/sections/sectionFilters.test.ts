import { expect, test, vi } from 'vitest'
import type { SectionFacets, SectionFilters } from '#core/api/boardRecords.ts'
import { periodRange } from './periodRange.ts'
import {
  createWidgetFilterCallback,
  getAvailableFilters,
  getFiltersToSend,
  withoutHiddenCharts,
} from './sectionFilters.ts'

const choices = (...names: string[]) => names.map((valor) => ({ valor, nombre: valor, registros: 1 }))
const FACETS: SectionFacets = {
  plataformas: choices('norte', 'sur'),
  comercios: choices('centro'),
  campos: [{ campo: 'tarjeta', nombre: 'Tarjeta', valores: choices('crédito', 'débito') }],
  con_presentacion: true,
}
const view = (kinds: string, filtros?: string[]) => ({ filtros, widgets: kinds.split(' ').map((tipo) => ({ tipo })) })

test.each([
  ['conciliacion_liquidaciones', undefined, { keys: [], search: false, bar: false }],
  ['reloj', undefined, { keys: [], search: true, bar: true }],
  ['nota agenda', undefined, { keys: ['plataforma'], search: false, bar: true }],
  ['nota kpi', undefined, { keys: ['periodo', 'plataforma'], chartSwitch: false }],
  ['nota dona', [], { keys: [], chartSwitch: true }],
  ['ventas', ['comercio', 'sociedad'], { bar: false }],
  ['ventas', ['tarjeta'], { bar: true }],
  ['ventas', ['periodo', 'comercio', 'cuenta_inversiones'], { keys: ['periodo', 'cuenta_inversiones'] }],
])('a view of %s with the filter list %j offers %j', (kinds, list, offered) => {
  expect(getAvailableFilters(view(kinds, list), FACETS)).toMatchObject(offered)
})

test('a widget with its own data source needs no search box, and charts alone cannot be hidden', () => {
  expect(getAvailableFilters({ widgets: [{ tipo: 'tabla', fuente: { origen: 'objeto' } }] }).search).toBe(false)
  expect(withoutHiddenCharts(view('dona barras').widgets, true)).toHaveLength(2)
  expect(withoutHiddenCharts(view('dona kpi').widgets, true)).toEqual([{ tipo: 'kpi' }])
})

const RANGE = { periodo: 'rango', desde: '2026-01-01', hasta: '2026-01-31' }
const ALWAYS = { tarjeta: 'débito', mes: '2026-01' }
const VALUES = { ...RANGE, ...ALWAYS, tipo_fecha: 'presentacion', buscar: 'x', comercio: 'centro', sociedad: 'a' }

test.each<[string, { values?: SectionFilters; facets?: SectionFacets; hidden?: boolean }, SectionFilters]>([
  ['only what has a control', { facets: FACETS }, { ...RANGE, tipo_fecha: 'presentacion' }],
  ['no kind of date without facets', {}, RANGE],
  ['no period from half a range', { values: { hasta: '' } }, {}],
  ['no period while a workspace hides it', { facets: FACETS, hidden: true }, {}],
])('the widgets get %s', (_, { values, facets, hidden }, expected) => {
  const offered = getAvailableFilters(view('ventas', ['periodo', 'plataforma', 'tarjeta', 'sociedad']), facets, hidden)
  expect(getFiltersToSend({ ...VALUES, ...values }, offered, facets)).toStrictEqual({ ...expected, ...ALWAYS })
})

test('a click in a widget can set only filters that the filter bar shows', () => {
  const setValues = vi.fn()
  const onFilter = createWidgetFilterCallback({ periodo: '7d' }, getAvailableFilters(view('kpi'), FACETS), setValues)
  expect([onFilter('comercio', 'centro'), onFilter('plataforma', 'sur')]).toEqual([false, true])
  expect(setValues.mock.calls).toEqual([[{ periodo: '7d', plataforma: 'sur' }]])
})

test.each([
  ['7d', { desde: '2025-12-30', hasta: '2026-01-05' }],
  ['mes_actual', { desde: '2026-01-01', hasta: '2026-01-05' }],
  ['mes_anterior', { desde: '2025-12-01', hasta: '2025-12-31' }],
  ['rango', undefined],
  ['todo', undefined],
])('on 5 January, the period %s is %j', (periodo, range) => {
  expect(periodRange({ periodo, desde: '2025-06-01' }, '2026-01-05')).toEqual(range)
})
