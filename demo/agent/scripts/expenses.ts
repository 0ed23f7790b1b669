import { capitalize } from '#base/text.ts'
import { formatDate } from '#locale/formatDates.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { MONTHS, requestedPeriod, within } from '../periods.ts'
import {
  formatMoney,
  isInPesos,
  pluralize,
  ranked,
  readFrom,
  recordsForQuestion,
  table,
  totalOf,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/** The words that people use for each expense. The key is the first line of its bills. */
const ASKED_AS: Record<string, RegExp> = {
  'Energía eléctrica': /\b(luz|electric\w+|energia)\b/,
  'Consumo de gas': /\bgas\b/,
  'Agua y cloacas': /\bagua\b/,
  'Internet y telefonía fija': /\b(internet|telefon\w+)\b/,
  'Líneas móviles': /\b(celulares|telefon\w+)\b/,
  Alquiler: /\balquiler(es)?\b/,
  Repartos: /\b(fletes?|repartos?)\b/,
}
const ANY_SERVICE = Object.values(ASKED_AS).map(({ source }) => source)

/** Matches what an expense is for, as in "gastamos en publicidad", but not a period or a general word. */
const PURPOSE = new RegExp(
  `\\bgast\\w+ (?:en|de|con|por) (?!(?:el|la|lo|los|las|este|esta|total|mercaderia|servicios|${MONTHS})\\b)([a-z]+)`,
)

const kindOf = ({ lines }: Bill) => lines[0]?.description.replace(' del mes', '') ?? 'Otros gastos'
const costOf = (bills: Bill[]) => sumOf(bills, ({ totalCents }) => totalCents ?? 0)

function* expenses(ask: ScriptContext): Steps {
  const period = requestedPeriod(ask)
  const { trade, known, purchases } = recordsForQuestion(ask)
  const ofPeriod = <Item extends { date: string; currency: string }>(records: Item[]) =>
    records.filter((record) => within(period, record.date) && isInPesos(record))
  const bills = ofPeriod(known(trade.bills)).filter(({ totalCents }) => totalCents !== null)
  yield toolCall('consultar_registros', {}, readFrom('Facturas recibidas', bills, period))

  const kinds = Object.keys(ASKED_AS).filter((kind) => ASKED_AS[kind]?.test(ask.words))
  if (kinds.length) {
    const asked = bills.filter((bill) => kinds.includes(kindOf(bill)))
    return yield say(
      asked.length
        ? `${capitalize(period.label)} gastaste **${formatMoney(costOf(asked))}** con IVA en ${kinds.join(' y ').toLowerCase()}, en ${pluralize(asked.length, 'factura')}.`
        : `No hay facturas de ${kinds.join(' ni ').toLowerCase()} ${period.label}.`,
      table(
        ['Proveedor', 'Fecha', 'Sucursal', 'Importe'],
        asked.map(({ provider, date, store, totalCents }) => [
          provider.name,
          formatDate(date),
          store?.name ?? 'Toda la empresa',
          formatMoney(totalCents ?? 0),
        ]),
        3,
      ),
    )
  }

  const goods = totalOf(ofPeriod(purchases))
  const unknown = PURPOSE.exec(ask.words)?.[1]
  yield say(
    unknown && `**No tengo ningún gasto cargado como «${unknown}».** Estos son los que sí hay:`,
    !unknown && `${capitalize(period.label)} hay gastos por **${formatMoney(goods + costOf(bills))}**, con IVA:`,
    table(
      ['Gasto', 'Importe'],
      [
        ['Mercadería', formatMoney(goods)],
        ...ranked(bills, kindOf, costOf).map(({ key, cents }) => [key, formatMoney(cents)]),
      ],
    ),
    'No incluí los [sueldos](/sueldos), los impuestos, las comisiones ni lo que se paga en dólares.',
  )
}

export default [
  {
    reads: 'bills',
    needs: 'ver_facturacion',
    ofWholeCompany: true,
    priority: 3,
    when: new RegExp(`\\b(gast(os|amos|aste|e)|spen[dt])\\b|\\b(pag(amos|ue)|costo)\\b.*(${ANY_SERVICE.join('|')})`),
    example: '¿Cuánto gastamos en luz?',
    steps: expenses,
  },
] satisfies Script[]
