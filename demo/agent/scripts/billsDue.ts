import { formatDate } from '#locale/formatDates.ts'
import { stateOfBill } from '../../areas/bills/billViews.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill } from '../../company/trade/papers.ts'
import { count, inPesos, money, readFrom, recordsForQuestion, table } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const totalOf = (bills: Bill[]) => sumOf(bills, ({ totalCents }) => totalCents ?? 0)

function* billsDue(ask: Ask): Steps {
  const { trade, known } = recordsForQuestion(ask)
  const bills = known(trade.bills).filter(inPesos)
  const having = (...states: string[]) => bills.filter((bill) => states.includes(stateOfBill(bill, ask.today)))
  const [dueSoon, overdue] = [having('hoy', 'semana'), having('vencida')]
  yield tool('ver_vencimientos', {}, readFrom('Facturas recibidas', bills))
  yield say(
    dueSoon.length
      ? `En los próximos siete días vencen **${money(totalOf(dueSoon))}** en ${count(dueSoon.length, 'factura')} de servicios y gastos.`
      : 'No vence ninguna factura de servicios ni gastos en los próximos siete días.',
    overdue.length > 0 && `Ya vencidas hay ${count(overdue.length, 'factura')} por ${money(totalOf(overdue))}.`,
    table(
      ['Proveedor', 'Vence', 'Importe'],
      dueSoon
        .toSorted((a, b) => `${a.due}`.localeCompare(`${b.due}`))
        .map(({ provider, due, totalCents }) => [provider.name, formatDate(due), money(totalCents ?? 0)]),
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
    steps: billsDue,
  },
] satisfies Script[]
