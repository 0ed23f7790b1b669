import { capitalize, foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { addDays, addMonths, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { shiftsOf } from '../../areas/counter/seed.ts'
import { shiftRow } from '../../areas/counter/till.ts'
import { openRun } from '../../areas/reconciliation/openRun.ts'
import { isInRun, runsOf } from '../../areas/reconciliation/runs.ts'
import { balanceOf } from '../../company/money/calculations.ts'
import type { BankAccount, BankMovement } from '../../company/money/records.ts'
import { countSalariesPaidFor } from '../../company/scale.ts'
import { sumOf } from '../../company/sums.ts'
import type { Check, Invoice, Order } from '../../company/trade/transactions.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { createReconciliationCard } from '../createReconciliationCard.ts'
import { isDayWithin, monthName, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

const sumCents = (records: Array<BankMovement | Check>) => sumOf(records, ({ cents }) => cents ?? 0)
const formatAccountLabel = ({ bank, name }: BankAccount) => `${bank}, ${name.toLowerCase()}`

/** Returns the bank accounts that the user may see, with their movements and balances on the day of the question. */
function findBankRecords(context: ScriptContext) {
  const { today } = context
  const { company, isVisible, filterVisible, sales, purchases, sumOwedCents } = recordsForQuestion(context)
  const accounts = company.money.accounts.filter(isVisible)
  const movements = filterVisible(company.money.movements)
  const balance = (account: BankAccount) => balanceOf(company, account, today)
  const pesos = sumOf(accounts.filter(isInPesos), (account) => balance(account) ?? 0)
  const lookUp = toolCall('consultar_caja', {}, resultWithSource('Bancos', movements), 1200)

  const days = { desde: today, hasta: addDays(today, 30) }
  const formatDueSoon = (records: Array<Invoice | Order>) =>
    formatMoney(sumOwedCents(records.filter((record) => isInPesos(record) && isDayWithin(days, record.due))))
  const comingMonth = `En los próximos 30 días vencen ${formatDueSoon(sales)} por cobrar y ${formatDueSoon(purchases)} por pagar a proveedores.`
  return { accounts, movements, checks: filterVisible(company.trade.checks), balance, pesos, lookUp, comingMonth }
}

/** Returns a sentence about the cash in the till, because "caja" can mean that as well as the banks. */
function describeCashInTill(context: ScriptContext) {
  const open = shiftsOf(recordsForQuestion(context).company, context.demo)
    .map(shiftRow)
    .filter(({ estado }) => estado === 'abierto')
  if (!/\b(caja|efectivo)\b/.test(context.words) || !hasPermission(context.session.user.access, 'ver_facturacion'))
    return false
  return open.length
    ? `En efectivo, en el turno abierto del [punto de venta](/pos) tiene que haber **${formatMoney(sumOf(open, ({ efectivoEsperadoCentavos }) => efectivoEsperadoCentavos))}**.`
    : 'En el [punto de venta](/pos) no hay ningún turno abierto.'
}

function* answerBalances(context: ScriptContext): Steps {
  const { accounts, balance, pesos, lookUp, comingMonth } = findBankRecords(context)
  const rowOf = (account: BankAccount) => {
    const cents = balance(account)
    const isStale = account.reportedUntil && account.reportedUntil < context.today
    return [
      isStale
        ? `${formatAccountLabel(account)} (al ${formatDate(account.reportedUntil)})`
        : formatAccountLabel(account),
      cents === null ? 'Sin saldo informado' : formatMoney(cents, account.currency),
    ]
  }
  yield lookUp
  if (!accounts.length) return yield say('No hay ninguna cuenta bancaria entre los datos que podés ver.')
  yield say(
    `Al ${formatDate(context.today)} tenés **${formatMoney(pesos)}** en las cuentas en pesos.`,
    formatMarkdownTable(['Cuenta', 'Saldo'], accounts.map(rowOf)),
    describeCashInTill(context),
    `${comingMonth} ¿Querés ver cómo viene la caja?`,
  )
  yield offer('¿Cómo viene la caja?')
}

const describePendingMovements = ({
  tarjeta: { nombre_a, periodo, a, b },
}: ReturnType<typeof createReconciliationCard>) =>
  `${nombre_a}, ${periodo.texto}. **Sin conciliar: ${pluralize(a.sin_pareja, 'movimiento')} del extracto y ${b.sin_pareja} de los libros.**`

/**
 * Returns the step that shows the card. For the assistant of a screen, the card is inside the result of the tool
 * `consola`. Real servers use both formats.
 */
const createReconciliationStep = (
  { request }: ScriptContext,
  resultado: ReturnType<typeof createReconciliationCard>,
) =>
  request.seccion
    ? toolCall('consola', {}, { presentaciones: [{ comando: 'ver_cruces', resultado }] }, 1600)
    : toolCall('ver_cruces', {}, resultado, 1600)

function* answerReconciliation(context: ScriptContext): Steps {
  const { accounts, movements } = findBankRecords(context)
  const scope = scopeOf(context.demo, context.session)
  const runs = runsOf(scope)
  const named = accounts.filter(({ platform }) => context.words.match(/\w+/g)?.includes(foldForSearch(platform)))

  const { contexto } = context.request
  const selected = typeof contexto === 'object' ? contexto.selecciones.map(({ corrida }) => corrida) : []
  const onScreen = runs.find(
    ({ entry, account }) => selected.includes(entry.id) && named.every((namedAccount) => namedAccount === account),
  )
  const shown = onScreen && { ...onScreen.entry, label: onScreen.entry.nombre }
  const period = periodInMessage(context, shown)
  if (onScreen && period === shown) {
    const card = createReconciliationCard(openRun(scope, onScreen))
    yield createReconciliationStep(context, card)
    return yield say(describePendingMovements(card))
  }

  const chosen = (named.length ? named : accounts).filter(isInPesos)
  const movementsInPeriod = movements.filter(
    ({ account, date }) => chosen.includes(account) && isDayWithin(period, date),
  )
  const withoutSource = movementsInPeriod.filter(({ source }) => !source)
  const where = named.length ? chosen.map(formatAccountLabel).join(' y ') : 'las cuentas en pesos'

  yield think('Busco el comprobante que explica cada movimiento del banco.')
  yield toolCall('consultar_caja', {}, resultWithSource('Bancos', movementsInPeriod, period), 1300)
  if (!movementsInPeriod.length) return yield say(`No hay movimientos en pesos ${period.label}.`)
  const run = runs.find(
    (candidate) => candidate.account && chosen.includes(candidate.account) && isInRun(candidate, period.hasta),
  )
  const resultado = run && createReconciliationCard(openRun(scope, run), period)
  if (resultado) yield createReconciliationStep(context, resultado)
  yield say(
    `${capitalize(period.label)} hubo ${pluralize(movementsInPeriod.length, 'movimiento')} en ${where}, y el saldo ${sumCents(movementsInPeriod) < 0 ? 'bajó' : 'subió'} ${formatMoney(Math.abs(sumCents(movementsInPeriod)))}.`,
    resultado
      ? describePendingMovements(resultado)
      : `**${withoutSource.length ? `Sin identificar: ${withoutSource.length}` : 'No queda ninguno sin identificar'}.** Para ese período todavía no hay una conciliación con los libros.`,
  )
}

function* answerWages(context: ScriptContext): Steps {
  const { movements, pesos, lookUp, comingMonth } = findBankRecords(context)
  const paid = movements.filter(({ source }) => source?.kind === 'wage')
  const lastDay = paid.findLast(({ date }) => countSalariesPaidFor(addMonths(monthOf(date), -1)) === 1)?.date
  const monthly = -sumCents(paid.filter(({ date }) => date === lastDay))
  const left = pesos - monthly * 1.5
  yield lookUp
  if (!lastDay) return yield say('No encuentro pagos de sueldos en las cuentas que podés ver.')
  yield say(
    left >= 0
      ? `Alcanza: después de pagar un mes de sueldos y el medio aguinaldo quedarían **${formatMoney(left)}**.`
      : `Con el saldo de hoy no alcanza: para un mes de sueldos y el medio aguinaldo faltan **${formatMoney(-left)}**.`,
    formatMarkdownTable(
      ['Concepto', 'Importe'],
      [
        ['Saldo en pesos', formatMoney(pesos)],
        [`Sueldos y cargas, como los del ${formatDate(lastDay)}`, formatMoney(-monthly)],
        ['Medio aguinaldo, estimado', formatMoney(-monthly / 2)],
      ],
    ),
    comingMonth,
    'Los sueldos se liquidan y se marcan como pagados en [Sueldos](/sueldos).',
  )
}

function* answerChecks(context: ScriptContext): Steps {
  const all = findBankRecords(context).checks.filter(isInPesos)
  const bounced = all.filter(({ state }) => state === 'rechazado')
  const checks = all.filter(({ state }) => state !== 'rechazado')
  // List the checks of the whole month. The period of the current month ends today, so later checks would be missing.
  const month = monthOf(periodInMessage(context).hasta)
  const due = checks.filter((check) => check.due && isDayWithin(monthRange(month), check.due))
  const isOpen = ({ bankedOn }: Check) => !bankedOn || bankedOn > context.today
  const open = due.filter(isOpen).sort((a, b) => (a.due ?? '').localeCompare(b.due ?? ''))
  const total = (direction: Check['direction']) =>
    formatMoney(sumCents(open.filter((check) => check.direction === direction)))
  const rowOf = ({ due, direction, counterparty, cents }: Check) => [
    formatDate(due),
    direction === 'recibido' ? 'A cobrar' : 'A pagar',
    counterparty?.name ?? '—',
    cents === null ? 'Sin importe' : formatMoney(cents),
  ]
  yield toolCall('consultar_caja', {}, resultWithSource('Bancos', due, monthRange(month)), 1200)
  yield say(
    `Hay ${pluralize(due.length, 'cheque')} con vencimiento en ${monthName(month)}, y ${open.length} todavía sin pasar por el banco.`,
    open.length > 0 && `Quedan **${total('recibido')}** por cobrar y **${total('emitido')}** por pagar.`,
    bounced.length > 0 &&
      `Aparte, el banco rechazó ${pluralize(bounced.length, 'cheque')} por **${formatMoney(sumCents(bounced))}**.`,
    formatMarkdownTable(['Vence', 'Cheque', 'De quién o para quién', 'Importe'], open.map(rowOf), 3),
  )
}

const banking = { reads: 'movements', needs: 'ver_conciliacion', ofWholeCompany: true } as const

export default [
  {
    ...banking,
    priority: 1,
    when: /\b(banco|saldo|plata\b|dinero|caja\b|efectivo|disponible|fondos|galicia|bank|cash)/,
    example: '¿Cuánta plata hay en los bancos?',
    steps: answerBalances,
  },
  {
    ...banking,
    priority: 3,
    when: /concili|movimientos|extracto/,
    example: 'Conciliá el Banco Galicia del mes pasado.',
    steps: answerReconciliation,
  },
  {
    ...banking,
    priority: 3,
    when: /\b(alcanza|cuant|puedo|podemos|pagamos|cubr|faltan?\b).*\b(sueldos?|aguinaldo|salarios)/,
    example: '¿Nos alcanza para los sueldos y el aguinaldo?',
    steps: answerWages,
  },
  { ...banking, priority: 3, when: /\bcheques?\b/, example: '¿Qué cheques vencen este mes?', steps: answerChecks },
] satisfies Script[]
