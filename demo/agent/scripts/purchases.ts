import { capitalize } from '#base/text.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { SUPPLIERS } from '../../company/parties.ts'
import { booksOf, count, money, ranked, readFrom, table, totalOf } from '../books.ts'
import { askedPeriod, within } from '../periods.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

function* payables(ask: Ask): Steps {
  const { purchases, isUnpaid } = booksOf(ask)
  const open = purchases.filter(isUnpaid).sort((a, b) => a.due.localeCompare(b.due))
  const thisWeek = open.filter(({ due }) => due <= addDays(ask.today, 7))
  yield tool('ver_compras', { estado: 'impagas' }, readFrom('Compras', open), 1200)
  yield say(
    `Debés **${money(totalOf(open))}** a proveedores, en ${count(open.length, 'factura')}. En los próximos siete días vencen ${money(totalOf(thisWeek))}.`,
    table(
      ['Proveedor', 'Facturas', 'Próximo vencimiento', 'Deuda'],
      ranked(open, ({ supplier }) => supplier.name, totalOf).map(({ key, members, cents }) => [
        key,
        members.length,
        formatDate(members[0]?.due),
        money(cents),
      ]),
    ),
  )
}

function* purchasesOfPeriod(ask: Ask): Steps {
  const period = askedPeriod(ask)
  const bought = booksOf(ask).purchases.filter(({ date }) => within(period, date))
  yield tool('ver_compras', {}, readFrom('Compras', bought, period), 1200)
  yield say(
    `${capitalize(period.label)} compraste **${money(totalOf(bought))}** con IVA, en ${count(bought.length, 'factura')}.`,
    table(
      ['Proveedor', 'Facturas', 'Importe'],
      ranked(bought, ({ supplier }) => supplier.name, totalOf).map(({ key, members, cents }) => [
        key,
        members.length,
        money(cents),
      ]),
    ),
  )
}

function* missingInvoices(ask: Ask): Steps {
  const { purchases } = booksOf(ask)
  const latest = SUPPLIERS.map(({ name }) => ({
    name,
    date: purchases.findLast(({ supplier }) => supplier.name === name)?.date ?? '',
  }))
  const silent = latest.filter(({ date }) => date < addDays(ask.today, -14))
  yield tool('ver_compras', {}, readFrom('Compras', purchases), 1200)
  yield say(
    silent.length
      ? `Hace más de dos semanas que no entra una factura de **${silent.map(({ name }) => name).join(', ')}**.`
      : '**Todos los proveedores facturaron** en las últimas dos semanas.',
    table(
      ['Proveedor', 'Última factura'],
      latest.sort((a, b) => a.date.localeCompare(b.date)).map(({ name, date }) => [name, formatDate(date || null)]),
    ),
    'No tengo los remitos, así que no puedo ver si llegó mercadería sin facturar.',
  )
}

const documents = { sample: true, needs: 'ver_documentos' } as const

export default [
  {
    ...documents,
    priority: 2,
    when: /proveedor|debemos|\bdebo\b|(por|que) pagar|supplier|fornecedor/,
    example: '¿Cuánto les debemos a los proveedores?',
    steps: payables,
  },
  {
    ...documents,
    priority: 3,
    when: /\b(compras|compramos|compre\b|gast(os|amos))/,
    example: '¿Cuánto compramos el mes pasado?',
    steps: purchasesOfPeriod,
  },
  {
    ...documents,
    priority: 4,
    when: /proveedores sin factura/,
    example: '¿Hay proveedores sin factura por lo que recibimos?',
    steps: missingInvoices,
  },
] satisfies Script[]
