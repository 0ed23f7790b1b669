import { capitalize } from '#base/text.ts'
import { listVatAmounts } from '../../company/money/vatPayments.ts'
import { sumOf } from '../../company/sums.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

function* answerVat(context: ScriptContext): Steps {
  const period = periodInMessage(context)
  const { company, trade, filterVisible, isVisible, sales, purchases } = recordsForQuestion(context)
  const inPeriod = <Dated extends { date: string }>(records: Dated[]) =>
    records.filter(({ date }) => isDayWithin(period, date))
  const items = inPeriod(filterVisible(listVatAmounts(trade, company.money)))
  const rows = context.session.organization.companies
    .filter(({ id }) => isVisible({ company: id }))
    .map(({ id, nombre }) => {
      const companyItems = items.filter((item) => item.company === id)
      return {
        nombre,
        debit: sumOf(companyItems, ({ debitCents }) => debitCents),
        credit: sumOf(companyItems, ({ creditCents }) => creditCents),
      }
    })
  const uninvoiced = inPeriod(purchases).filter(({ receivedOn }) => !receivedOn)
  yield think('El saldo es el IVA de las ventas menos el de las compras, y cada empresa presenta el suyo.')
  yield toolCall('consultar_facturacion', {}, resultWithSource('Facturación', inPeriod(sales), period), 1200)
  yield toolCall('ver_compras', {}, resultWithSource('Compras', inPeriod(purchases), period))
  yield say(
    `${capitalize(period.label)}, ${rows.map(({ nombre, debit, credit }) => `${nombre} tiene **${formatMoney(Math.abs(debit - credit))} de IVA ${debit >= credit ? 'a pagar' : 'a favor'}**`).join(' y ')}.`,
    formatMarkdownTable(
      ['Empresa', 'Débito fiscal', 'Crédito fiscal', 'Saldo'],
      rows.map(({ nombre, debit, credit }) => [
        nombre,
        formatMoney(debit),
        formatMoney(credit),
        formatMoney(debit - credit),
      ]),
    ),
    'Sumé facturas, ventas con tarjeta, compras y gastos, con los dólares a su cotización. Para saber cuánto vas a pagar, falta:',
    [
      uninvoiced.length > 0 &&
        `- Sumar ${pluralize(uninvoiced.length, 'orden de compra', 'órdenes de compra')} cuando llegue la factura.`,
      '- Restar retenciones, percepciones y saldos a favor anteriores.',
    ]
      .filter(Boolean)
      .join('\n'),
  )
}

export default [
  {
    reads: 'invoices',
    needs: 'ver_impuestos',
    ofWholeCompany: true,
    priority: 3,
    when: /(?<!\b(con|sin|mas) )\b(iva|vat|impuestos?)\b/,
    example: '¿Cómo viene el IVA de este mes?',
    steps: answerVat,
  },
] satisfies Script[]
