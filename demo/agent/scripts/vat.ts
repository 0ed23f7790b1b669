import { capitalize } from '#base/text.ts'
import { sumOf } from '../../company/papers.ts'
import { booksOf, count, inPesos, money, readFrom, table } from '../books.ts'
import { askedPeriod, within } from '../periods.ts'
import { type Ask, type Script, type Steps, say, think, tool } from '../script.ts'

function* vat(ask: Ask): Steps {
  const period = askedPeriod(ask)
  const books = booksOf(ask)
  const sold = books.sales.filter(({ date }) => within(period, date))
  const bought = books.purchases.filter(({ date }) => within(period, date))
  const vatOf = (papers: Array<{ vatCents: number }>) => sumOf(papers, ({ vatCents }) => vatCents)
  const dollars = sold.filter((sale) => !inPesos(sale))
  const rows = ask.session.organisation.companies
    .filter(({ id }) => books.accounts.some(({ company }) => company === id))
    .map(({ id, nombre }) => {
      const [debit = 0, credit = 0] = [sold.filter(inPesos), bought].map((papers) =>
        vatOf(papers.filter(({ company }) => company === id)),
      )
      return { nombre, debit, credit }
    })
  yield think('El saldo es el IVA de las ventas menos el de las compras, y cada sociedad presenta el suyo.')
  yield tool('consultar_facturacion', {}, readFrom('Facturación', sold, period), 1200)
  yield tool('ver_compras', {}, readFrom('Compras', bought, period))
  yield say(
    `${capitalize(period.label)}, ${rows.map(({ nombre, debit, credit }) => `${nombre} tiene **${money(Math.abs(debit - credit))} de IVA ${debit >= credit ? 'a pagar' : 'a favor'}**`).join(' y ')}.`,
    table(
      ['Sociedad', 'Débito fiscal', 'Crédito fiscal', 'Saldo'],
      rows.map(({ nombre, debit, credit }) => [nombre, money(debit), money(credit), money(debit - credit)]),
    ),
    'Para cerrar la posición falta:',
    [
      dollars.length > 0 &&
        `- Pasar a pesos ${money(vatOf(dollars), 'USD')} de IVA de ${count(dollars.length, 'factura')} en dólares.`,
      '- Restar retenciones, percepciones y saldos a favor anteriores, que no están cargados.',
    ]
      .filter(Boolean)
      .join('\n'),
  )
}

export default [
  {
    sample: true,
    needs: 'ver_impuestos',
    priority: 3,
    when: /(?<!\b(con|sin|mas) )\b(iva|vat|impuestos?)\b/,
    example: '¿Cómo viene el IVA de este mes?',
    steps: vat,
  },
] satisfies Script[]
