import { capitalize } from '#base/text.ts'
import { formatDate } from '#locale/formatDates.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill } from '../../company/trade/papers.ts'
import { MONTHS, requestedPeriod, within } from '../periods.ts'
import { count, inPesos, money, ranked, readFrom, recordsForQuestion, table, totalOf } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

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

function* expenses(ask: Ask): Steps {
  const period = requestedPeriod(ask)
  const { trade, known, purchases } = recordsForQuestion(ask)
  const ofPeriod = <Item extends { date: string; currency: string }>(records: Item[]) =>
    records.filter((record) => within(period, record.date) && inPesos(record))
  const bills = ofPeriod(known(trade.bills)).filter(({ totalCents }) => totalCents !== null)
  yield tool('consultar_registros', {}, readFrom('Facturas recibidas', bills, period))

  const kinds = Object.keys(ASKED_AS).filter((kind) => ASKED_AS[kind]?.test(ask.words))
  if (kinds.length) {
    const asked = bills.filter((bill) => kinds.includes(kindOf(bill)))
    return yield say(
      asked.length
        ? `${capitalize(period.label)} gastaste **${money(costOf(asked))}** con IVA en ${kinds.join(' y ').toLowerCase()}, en ${count(asked.length, 'factura')}.`
        : `No hay facturas de ${kinds.join(' ni ').toLowerCase()} ${period.label}.`,
      table(
        ['Proveedor', 'Fecha', 'Sucursal', 'Importe'],
        asked.map(({ provider, date, store, totalCents }) => [
          provider.name,
          formatDate(date),
          store?.name ?? 'Toda la empresa',
          money(totalCents ?? 0),
        ]),
        3,
      ),
    )
  }

  const goods = totalOf(ofPeriod(purchases))
  const unknown = PURPOSE.exec(ask.words)?.[1]
  yield say(
    unknown && `**No tengo ningún gasto cargado como «${unknown}».** Lo que sí hay es esto:`,
    !unknown && `${capitalize(period.label)} hay gastos por **${money(goods + costOf(bills))}**, con IVA:`,
    table(
      ['Gasto', 'Importe'],
      [['Mercadería', money(goods)], ...ranked(bills, kindOf, costOf).map(({ key, cents }) => [key, money(cents)])],
    ),
    'No cuento [sueldos](/sueldos), impuestos, comisiones ni lo que se paga en dólares.',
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
