import { capitalize, foldText } from '#base/text.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { BankAccount } from '../../company/banks.ts'
import { type BankMovement, balanceCents, sumOf } from '../../company/papers.ts'
import { booksOf, count, inPesos, money, ranked, readFrom, table, totalOf } from '../books.ts'
import { askedPeriod, within } from '../periods.ts'
import { type Ask, type Script, type Steps, say, think, tool } from '../script.ts'

const centsOf = (movements: BankMovement[]) => sumOf(movements, ({ cents }) => cents)
const nameOf = ({ bank, name }: BankAccount) => `${bank}, ${name.toLowerCase()}`
const isWages = ({ description }: BankMovement) => description.startsWith('Sueldos')

function cashOf(ask: Ask) {
  const books = booksOf(ask)
  const pesos = sumOf(books.accounts.filter(inPesos), (account) => balanceCents(account, books))
  const lookUp = tool('consultar_caja', {}, readFrom('Bancos', books.movements), 1200)
  return { books, pesos, lookUp }
}

function comingMonth(ask: Ask) {
  const { sales, purchases, isUnpaid } = booksOf(ask)
  const days = { desde: ask.today, hasta: addDays(ask.today, 30) }
  const [incoming = 0, outgoing = 0] = [sales, purchases].map((papers) =>
    totalOf(papers.filter((paper) => inPesos(paper) && isUnpaid(paper) && within(days, paper.due))),
  )
  return `En los próximos 30 días vencen ${money(incoming)} por cobrar y ${money(outgoing)} por pagar a proveedores.`
}

function* balances(ask: Ask): Steps {
  const { books, pesos, lookUp } = cashOf(ask)
  yield lookUp
  yield say(
    `Al ${formatDate(ask.today)} tenés **${money(pesos)}** en las cuentas en pesos.`,
    table(
      ['Cuenta', 'Saldo'],
      books.accounts.map((account) => [nameOf(account), money(balanceCents(account, books), account.currency)]),
    ),
    comingMonth(ask),
  )
}

function* statement(ask: Ask): Steps {
  const { accounts, movements, sales, purchases } = booksOf(ask)
  const period = askedPeriod(ask)
  const named = accounts.filter(({ bank }) => ask.words.match(/\w+/g)?.includes(foldText(bank)))
  const chosen = (named.length ? named : accounts).filter(inPesos)
  const moved = movements.filter(({ account, date }) => chosen.includes(account) && within(period, date))
  const settled = new Set([
    ...sales.map(({ paidOn, totalCents }) => `${paidOn} ${totalCents}`),
    ...purchases.map(({ paidOn, totalCents }) => `${paidOn} ${-totalCents}`),
  ])
  const hasInvoice = ({ date, cents }: BankMovement) => settled.has(`${date} ${cents}`)
  const loose = moved.filter((movement) => !hasInvoice(movement))
  const kindOf = (movement: BankMovement) =>
    hasInvoice(movement) ? (movement.cents > 0 ? 'Cobros de facturas' : 'Pagos a proveedores') : movement.description

  yield think('Cruzo cada movimiento del banco con las facturas, por fecha de pago e importe.')
  yield tool('consultar_caja', {}, readFrom('Bancos', moved, period), 1300)
  if (!moved.length) return yield say(`No hay movimientos en pesos ${period.label}.`)
  yield tool('ver_cruces', {}, { cruzados: moved.length - loose.length, sin_cruzar: loose.length }, 1600)
  yield say(
    `${capitalize(period.label)} hubo ${count(moved.length, 'movimiento')} en ${chosen.map(nameOf).join(' y ')}. **Coinciden con una factura: ${moved.length - loose.length}.**`,
    table(
      ['Concepto', 'Movimientos', 'Importe'],
      ranked(moved, kindOf, centsOf).map(({ key, members, cents }) => [key, members.length, money(cents)]),
    ),
    `El saldo ${centsOf(moved) < 0 ? 'bajó' : 'subió'} ${money(Math.abs(centsOf(moved)))}.`,
    loose.length > 0 &&
      loose.every(isWages) &&
      'Lo único sin factura son los sueldos, que se respaldan con la liquidación.',
  )
}

function* wages(ask: Ask): Steps {
  const { books, pesos, lookUp } = cashOf(ask)
  const paid = books.movements.filter(isWages)
  const lastDay = paid.at(-1)?.date
  const monthly = -centsOf(paid.filter(({ date }) => date === lastDay))
  const left = pesos - monthly * 1.5
  yield lookUp
  yield say(
    left >= 0
      ? `Alcanza: después de pagar un mes de sueldos y el medio aguinaldo quedarían **${money(left)}**.`
      : `Con el saldo de hoy no alcanza: para un mes de sueldos y el medio aguinaldo faltan **${money(-left)}**.`,
    table(
      ['Concepto', 'Importe'],
      [
        ['Saldo en pesos', money(pesos)],
        [`Sueldos y cargas, como el ${formatDate(lastDay)}`, money(-monthly)],
        ['Medio aguinaldo, estimado', money(-monthly / 2)],
      ],
    ),
    comingMonth(ask),
  )
}

function* cheques(ask: Ask): Steps {
  yield cashOf(ask).lookUp
  yield say(
    'En los movimientos del banco que puedo leer **no hay cheques**: los cobros y los pagos son por transferencia.',
    comingMonth(ask),
  )
}

const banking = { sample: true, needs: 'ver_conciliacion' } as const

export default [
  {
    ...banking,
    priority: 1,
    when: /\b(banco|saldo|plata\b|dinero|caja\b|disponible|fondos|galicia|bank|cash)/,
    example: '¿Cuánta plata hay en los bancos?',
    steps: balances,
  },
  {
    ...banking,
    priority: 3,
    when: /concili|movimientos|extracto/,
    example: 'Conciliá el Banco Galicia del mes pasado.',
    steps: statement,
  },
  {
    ...banking,
    priority: 3,
    when: /sueldos|aguinaldo|salarios/,
    example: '¿Nos alcanza para los sueldos y el aguinaldo?',
    steps: wages,
  },
  { ...banking, priority: 3, when: /\bcheques?\b/, example: '¿Qué cheques vencen este mes?', steps: cheques },
] satisfies Script[]
