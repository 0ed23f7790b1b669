import { capitalize } from '#base/text.ts'
import { sumFeeCents, sumGrossCents } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const sumFees = (settlements: Settlement[]) => sumOf(settlements, sumFeeCents)

function* answerCardFees(context: ScriptContext): Steps {
  const { company, filterVisible } = recordsForQuestion(context)
  const period = periodInMessage(context)
  const paid = filterVisible(company.money.settlements).filter(({ payday }) => isDayWithin(period, payday))
  const { desde, hasta } = period
  yield toolCall('consultar_caja', { desde, hasta }, resultWithSource('Liquidaciones', paid, period), 1200)
  if (!paid.length) return yield say(`No hay liquidaciones de tarjetas ${period.label}.`)
  const tableBy = (heading: string, keyOf: (settlement: Settlement) => string) =>
    formatMarkdownTable(
      [heading, 'Ventas', 'Comisiones', '% de las ventas'],
      groupAndSortBySum(paid, keyOf, sumFees).map(({ key, members, cents }) => [
        key,
        formatMoney(sumGrossCents(members)),
        formatMoney(cents),
        formatPercent(cents, sumGrossCents(members)),
      ]),
    )
  yield say(
    `${capitalize(period.label)} las tarjetas te cobraron **${formatMoney(sumFees(paid))}** de comisiones, el ${formatPercent(sumFees(paid), sumGrossCents(paid))} de lo vendido en ${pluralize(paid.length, 'liquidación', 'liquidaciones')}.`,
    tableBy('Sucursal', ({ terminal }) => terminal.store.name),
    tableBy('Procesadora', ({ terminal }) => terminal.processor.name),
    'Son el arancel y el costo de las cuotas, sin IVA ni retenciones.',
  )
}

export default [
  {
    reads: 'settlements',
    needs: 'ver_facturacion',
    priority: 3,
    when: /comision|arancel|\bnos cobran? las tarjetas/,
    example: '¿Cuánto pesan las comisiones de tarjetas en cada sucursal?',
    steps: answerCardFees,
  },
] satisfies Script[]
