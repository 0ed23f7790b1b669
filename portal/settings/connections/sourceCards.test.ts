import { expect, test } from 'vitest'
import type { ConnectionRequest, Platform } from '#core/api/platformRecords.ts'
import { sourceTexts } from '#locale/texts/sources.ts'
import { textsIn } from '#locale/translate.ts'
import { createSourceCards, matchesFilters, NO_FILTERS, type SourceFilters } from './sourceCards.ts'

const platform = (code: string, more?: Partial<Platform>): Platform => ({
  platform: code,
  nombre: code,
  kind: 'bank',
  description: '',
  conectada: false,
  credentials: [],
  params: {},
  produces: [],
  ...more,
})
const request = (code: string, estado: ConnectionRequest['estado'], conexion_cargada = false) => ({
  id: `r-${code}`,
  nombre: code,
  plataforma: code,
  estado,
  conexion_cargada,
})

const cards = createSourceCards(
  {
    platforms: [
      platform('Zeta', { conectada: true }),
      platform('Ágil', { kind: 'acquirer', description: 'Tarjeta de Crédito' }),
      platform('Pedido'),
      platform('Espera'),
    ],
    waiting: [platform('Espera'), platform('Pedido')],
    requests: [
      request('Pedido', 'faltan_datos'),
      request('Nuevo', 'lista_para_construir', true),
      request('Zeta', 'cancelada'),
    ],
  },
  textsIn('es', sourceTexts),
)

test('each platform gets one card, and those with saved access come first', () => {
  expect(cards.map(({ detail, status }) => `${detail.id}: ${status}`)).toEqual([
    'Espera: Por preparar',
    'r-Nuevo: Por preparar',
    'Zeta: Acceso guardado',
    'Ágil: Por conectar',
    'r-Pedido: Completar acceso',
  ])
})

test.for<[Partial<SourceFilters>, string[]]>([
  [{ status: 'available' }, ['Ágil', 'Pedido']],
  [{ status: 'saved', kind: 'bank' }, ['Espera', 'Zeta']],
  [{ search: ' CREDITO ' }, ['Ágil']],
])('the filters %j leave only %j', ([filters, names]) => {
  expect(cards.filter((card) => matchesFilters(card, { ...NO_FILTERS, ...filters })).map(({ name }) => name)).toEqual(
    names,
  )
})
