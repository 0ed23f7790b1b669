import { capitalize } from '#base/text.ts'
import { feeCents, sumGrossCents } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { requestedPeriod, within } from '../periods.ts'
import {
  formatMoney,
  formatPercent,
  pluralize,
  ranked,
  readFrom,
  recordsForQuestion,
  table,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const feesOf = (settlements: Settlement[]) => sumOf(settlements, feeCents)

function* cardFees(ask: ScriptContext): Steps {
  const { company, known } = recordsForQuestion(ask)
  const period = requestedPeriod(ask)
  const paid = known(company.money.settlements).filter(({ payday }) => within(period, payday))
  const { desde, hasta } = period
  yield toolCall('consultar_caja', { desde, hasta }, readFrom('Liquidaciones', paid, period), 1200)
  if (!paid.length) return yield say(`No hay liquidaciones de tarjetas ${period.label}.`)
  const by = (heading: string, keyOf: (settlement: Settlement) => string) =>
    table(
      [heading, 'Ventas', 'Comisiones', '% de las ventas'],
      ranked(paid, keyOf, feesOf).map(({ key, members, cents }) => [
        key,
        formatMoney(sumGrossCents(members)),
        formatMoney(cents),
        formatPercent(cents, sumGrossCents(members)),
      ]),
    )
  yield say(
    `${capitalize(period.label)} las tarjetas te cobraron **${formatMoney(feesOf(paid))}** de comisiones, el ${formatPercent(feesOf(paid), sumGrossCents(paid))} de lo vendido en ${pluralize(paid.length, 'liquidación', 'liquidaciones')}.`,
    by('Sucursal', ({ terminal }) => terminal.store.name),
    by('Procesadora', ({ terminal }) => terminal.processor.name),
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
    steps: cardFees,
  },
] satisfies Script[]
