/*
 * Answers what the company spent in a period. Bills are narrowed to visible ones in pesos with a
 * known total, and the message is then checked for known kinds of expense. If it names any, the
 * answer lists just those bills; otherwise it shows all expenses by kind, with merchandise as a
 * row of its own. Bills and questions meet through the keys of ASKED_AS, which must equal what
 * describeExpense returns.
 */
import { capitalize } from '#base/text.ts'
import { formatDate } from '#locale/formatDates.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { isDayWithin, MONTHS, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
  totalOf,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/** The words by which a message asks for an expense. The key is what `describeExpense` returns for its bills. */
const ASKED_AS: Record<string, RegExp> = {
  'Energía eléctrica': /\b(luz|electric\w+|energia)\b/,
  'Consumo de gas': /\bgas\b/,
  'Agua y cloacas': /\bagua\b/,
  'Internet y telefonía fija': /\b(internet|telefon\w+)\b/,
  'Líneas móviles': /\b(celulares|telefon\w+)\b/,
  Alquiler: /\balquiler(es)?\b/,
  Repartos: /\b(fletes?|repartos?)\b/,
}
/**
 * Joined into the rule's pattern below, so a new kind in ASKED_AS also widens the questions that
 * reach this script.
 */
const ANY_SERVICE = Object.values(ASKED_AS).map(({ source }) => source)

/** Matches what an expense is for, as in "gastamos en publicidad", but not a period or a general word. */
const PURPOSE = new RegExp(
  `\\bgast\\w+ (?:en|de|con|por) (?!(?:el|la|lo|los|las|este|esta|total|mercaderia|servicios|${MONTHS})\\b)([a-z]+)`,
)

/**
 * Only the first line describes the bill. "Alquiler del mes" becomes "Alquiler", which is a key of
 * ASKED_AS; a bill without lines falls under "Otros gastos".
 */
const describeExpense = ({ lines }: Bill) => lines[0]?.description.replace(' del mes', '') ?? 'Otros gastos'
const sumCosts = (bills: Bill[]) => sumOf(bills, ({ totalCents }) => totalCents ?? 0)

function* answerExpenses(context: ScriptContext): Steps {
  const period = periodInMessage(context)
  const { trade, filterVisible, purchases } = recordsForQuestion(context)
  // Shared by bills and purchases. Other currencies are dropped because the amounts are added up
  // as pesos, and the closing sentence tells the user so.
  const filterByPeriod = <Item extends { date: string; currency: string }>(records: Item[]) =>
    records.filter((record) => isDayWithin(period, record.date) && isInPesos(record))
  // Bills without a total go out here, so the number of bills in the answer counts only those with
  // an amount.
  const bills = filterByPeriod(filterVisible(trade.bills)).filter(({ totalCents }) => totalCents !== null)
  yield toolCall('consultar_registros', {}, resultWithSource('Facturas recibidas', bills, period))

  // One word can ask for several kinds: "telefono" fits both the landline and the mobile pattern,
  // and their bills are then added together.
  const kinds = Object.keys(ASKED_AS).filter((kind) => ASKED_AS[kind]?.test(context.words))
  if (kinds.length) {
    const asked = bills.filter((bill) => kinds.includes(describeExpense(bill)))
    return yield say(
      asked.length
        ? `${capitalize(period.label)} gastaste **${formatMoney(sumCosts(asked))}** con IVA en ${kinds.join(' y ').toLowerCase()}, en ${pluralize(asked.length, 'factura')}.`
        : `No hay facturas de ${kinds.join(' ni ').toLowerCase()} ${period.label}.`,
      formatMarkdownTable(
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

  const goods = totalOf(filterByPeriod(purchases))
  // Reached only when no known kind matched, so a word found here has no category. For "gastamos
  // en publicidad" it is "publicidad", and the reply says so before showing the expenses that do
  // exist.
  const unknown = PURPOSE.exec(context.words)?.[1]
  yield say(
    unknown && `**No tengo ningún gasto cargado como «${unknown}».** Estos son los que sí hay:`,
    !unknown && `${capitalize(period.label)} hay gastos por **${formatMoney(goods + sumCosts(bills))}**, con IVA:`,
    formatMarkdownTable(
      ['Gasto', 'Importe'],
      [
        ['Mercadería', formatMoney(goods)],
        ...groupAndSortBySum(bills, describeExpense, sumCosts).map(({ key, cents }) => [key, formatMoney(cents)]),
      ],
    ),
    'No incluí los [sueldos](/sueldos), los impuestos, las comisiones ni lo que se paga en dólares.',
  )
}

/**
 * A word for spending is enough by itself, while "pagamos", "pague" or "costo" must be followed by
 * a known kind, as in "pagamos de alquiler".
 */
export default [
  {
    reads: 'bills',
    needs: 'ver_facturacion',
    ofWholeCompany: true,
    priority: 3,
    when: new RegExp(`\\b(gast(os|amos|aste|e)|spen[dt])\\b|\\b(pag(amos|ue)|costo)\\b.*(${ANY_SERVICE.join('|')})`),
    example: '¿Cuánto gastamos en luz?',
    steps: answerExpenses,
  },
] satisfies Script[]
