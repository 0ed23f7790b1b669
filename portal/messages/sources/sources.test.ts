import { expect, test } from 'vitest'
import { toolStep } from '../messages.fixture.ts'
import { describeProvenance } from './describeProvenance.ts'
import { collectProvenance } from './provenance.ts'
import { collectSources } from './webSources.ts'

const found = (...urls: string[]) => toolStep('buscar_web', { resultados: urls.map((url) => ({ url })) })
const pages = (site: string, length: number) => Array.from({ length }, (_, n) => `https://${site}.test/${n}`)

test('only web pages from successful steps become sources, each with its first title', () => {
  const unsafe = ['javascript:alert(1)', 'ftp://a.test/', '/relativa', 'https://ana:clave@a.test/']
  const parts = [
    found(...unsafe, ' https://WWW.Banco.test '),
    toolStep('leer', {
      url: 'https://www.banco.test/',
      titulo: 'Otra vez',
      pantalla: { url: 'http://b.test', titulo: 'B' },
    }),
    { ...found('https://c.test'), ok: false },
  ]
  expect(collectSources(parts)).toEqual([
    { url: 'https://www.banco.test/', sitio: 'banco.test', titulo: 'banco.test' },
    { url: 'http://b.test/', sitio: 'b.test', titulo: 'B' },
  ])
})

test('long URLs are compared by their beginning, but linked as a whole', () => {
  const long = `https://a.test/${'x'.repeat(600)}`
  expect(collectSources([found(`${long}1`, `${long}2`)]).map(({ url }) => url)).toEqual([`${long}1`])
})

test('there are at most eight sources per step and twelve per turn', () => {
  const urls = collectSources([found(...pages('a', 10)), found(...pages('b', 10))]).map(({ url }) => url)
  expect(urls).toEqual([...pages('a', 8), ...pages('b', 4)])
})

const read = (fields: object) =>
  toolStep('consulta', { procedencia: { tipo: 'registros', plataformas: ['Galicia'], ...fields } })

test.each([
  [
    { registros: 1234.9, desde: '2026-05-01', hasta: '2026-05-31' },
    'Galicia · 1.234 registros · 01/05/2026 – 31/05/2026',
  ],
  [{ tipo: 'tabla', registros: 0, desde: '2026-5-1', hasta: '2026-05-31' }, 'Galicia · 0 filas · 31/05/2026'],
  [{ plataformas: ['A', ' A ', '', 7, 'B'], plataformas_total: 2, registros: -1 }, 'A, B'],
  [{ plataformas: [...'ABCDEFG'], plataformas_total: 9, registros: 1 }, 'A, B, C, D, E, F +3 · 1 registro'],
  [{ tipo: 'ventas' }, undefined],
  [{ plataformas: [' '] }, undefined],
])('%j is described as %s', (fields, summary) => {
  const [entry] = collectProvenance([read(fields)])
  expect(entry && describeProvenance(entry, 'es').summary).toBe(summary)
})

test('the same query is listed once, and sample rows keep only valid fields', () => {
  const muestra = [null, { fecha: 'ayer', importe: '5' }, { importe: 0, detalle: 'otro' }]
  const entries = collectProvenance([
    read({ entidad: 'ventas', registros: 3, muestra }),
    read({ entidad: 'ventas', registros: 9 }),
    read({ entidad: 'bancos' }),
  ])
  expect(entries.map((entry) => describeProvenance(entry, 'en').extent)).toEqual(['3 records · Sales', 'Bancos'])
  expect(entries[0]?.muestra).toEqual([{ importe: 0 }])
})
