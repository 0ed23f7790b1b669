import { formatDate } from '#locale/formatDates.ts'
import { dueStateOf } from '../../areas/bills/billViews.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import {
  formatMarkdownTable,
  formatMoney,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const sumTotalCents = (bills: Bill[]) => sumOf(bills, ({ totalCents }) => totalCents ?? 0)

function* answerBillsDue(context: ScriptContext): Steps {
  const { trade, filterVisible } = recordsForQuestion(context)
  const bills = filterVisible(trade.bills).filter(isInPesos)
  const billsInState = (...states: string[]) => bills.filter((bill) => states.includes(dueStateOf(bill, context.today)))
  const [dueSoon, overdue] = [billsInState('hoy', 'semana'), billsInState('vencida')]
  yield toolCall('ver_vencimientos', {}, resultWithSource('Facturas recibidas', bills))
  yield say(
    dueSoon.length
      ? `En los próximos siete días vencen **${formatMoney(sumTotalCents(dueSoon))}** en ${pluralize(dueSoon.length, 'factura')} de servicios y gastos.`
      : 'No vence ninguna factura de servicios ni gastos en los próximos siete días.',
    overdue.length > 0 &&
      `Además hay ${pluralize(overdue.length, 'factura vencida', 'facturas vencidas')}, por ${formatMoney(sumTotalCents(overdue))}.`,
    formatMarkdownTable(
      ['Proveedor', 'Vence', 'Importe'],
      dueSoon
        .toSorted((a, b) => `${a.due}`.localeCompare(`${b.due}`))
        .map(({ provider, due, totalCents }) => [provider.name, formatDate(due), formatMoney(totalCents ?? 0)]),
      2,
    ),
  )
}

export default [
  {
    reads: 'bills',
    needs: 'ver_facturacion',
    when: /\b(servicios|gastos)\b.*\bvenc|\bvenc\w*\b.*\b(servicios|gastos)\b/,
    example: '¿Qué facturas de servicios vencen esta semana?',
    steps: answerBillsDue,
  },
] satisfies Script[]
