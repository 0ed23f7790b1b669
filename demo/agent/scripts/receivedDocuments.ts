import type { Bill } from '../../company/trade/papers.ts'
import { units } from '../../routes/units.ts'
import { booksOf, count } from '../books.ts'
import { type Ask, offer, type Script, type Steps, say, tool } from '../script.ts'

const LATEST = 6

const problemsOf = ({ totalCents, due }: Bill) => [
  ...(totalCents === null ? ['No se pudo leer el total.'] : []),
  ...(due ? [] : ['Falta el vencimiento.']),
]

const asDocument = (bill: Bill) => ({
  emisor: bill.provider.name,
  numero: bill.number,
  fecha: bill.date,
  total: units(bill.totalCents),
  moneda: bill.currency,
  valido: !problemsOf(bill).length,
  errores: problemsOf(bill),
})

/** Those that wait for somebody's eye come first, however old. */
function inboxOf(ask: Ask) {
  const { known, trade } = booksOf(ask)
  const bills = known(trade.bills)
    .reverse()
    .sort((a, b) => problemsOf(b).length - problemsOf(a).length)
    .slice(0, LATEST)
  const faulty = bills.filter((bill) => problemsOf(bill).length).length
  const verdict = faulty
    ? `Para revisar: **${count(faulty, 'factura')}**, al principio de la lista.`
    : 'No hay nada para revisar.'
  return { bills, faulty, sound: bills.length - faulty, verdict }
}

function* list(ask: Ask): Steps {
  const { bills, verdict } = inboxOf(ask)
  yield tool('listar_documentos', {}, bills.map(asDocument))
  yield say(verdict)
}

function* read(ask: Ask): Steps {
  const { bills, faulty, sound, verdict } = inboxOf(ask)
  yield tool(
    'guardar_documentos',
    {},
    { documentos: bills.map(asDocument), leidos: bills.length, validos: sound, con_errores: faulty },
    1800,
  )
  yield say(`${verdict} ¿Simulo el envío al sistema de gestión?`)
  yield offer('Simulá el envío de los documentos')
}

const previewOf = ({ provider, number, date, currency, totalCents, lines }: Bill) => ({
  cabecera: {
    PROVEEDOR: { NOMBRE: provider.name, CUIT: provider.taxId },
    NUMERO: number,
    FECHA: date,
    MONEDA: currency,
    TOTAL: units(totalCents),
  },
  lineas: lines.map(({ description, cents }, at) => ({
    LINEA: at + 1,
    NUMERO: number,
    CONCEPTO: description,
    IMPORTE: units(cents),
  })),
})

function* simulate(ask: Ask): Steps {
  const { bills, faulty, sound } = inboxOf(ask)
  const destino = 'Sistema de gestión'
  const detalle = bills.map((bill) => {
    const { emisor, numero, valido, errores } = asDocument(bill)
    return valido
      ? { emisor, numero, estado: 'simulado', vista_previa: previewOf(bill) }
      : { emisor, numero, estado: 'omitido', detalle: errores.join(' ') }
  })
  yield tool(
    'enviar_documentos',
    { destino },
    { destino, simulado: true, listos: sound, omitidos: faulty, detalle },
    1400,
  )
  yield say('Fue una simulación: **no mandé nada**.')
}

const documents = { sample: true, needs: 'ver_documentos' } as const

export default [
  { ...documents, when: /documentos (leiste|leidos)/, example: '¿Qué documentos leíste?', steps: list },
  {
    ...documents,
    when: /\blee\w* las (ultimas )?facturas/,
    example: 'Leé las últimas facturas de servicios.',
    steps: read,
  },
  {
    ...documents,
    when: /simul\w+ el envio de (los )?documentos/,
    example: 'Simulá el envío de los documentos al sistema de gestión.',
    steps: simulate,
  },
] satisfies Script[]
