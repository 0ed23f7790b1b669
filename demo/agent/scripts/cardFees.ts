import { capitalize } from '#base/text.ts'
import { feeCents, grossOf } from '../../company/money/readings.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { requestedPeriod, within } from '../periods.ts'
import { count, money, percent, ranked, readFrom, recordsForQuestion, table } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const feesOf = (settlements: Settlement[]) => sumOf(settlements, feeCents)

function* cardFees(ask: Ask): Steps {
  const { company, known } = recordsForQuestion(ask)
  const period = requestedPeriod(ask)
  const paid = known(company.money.settlements).filter(({ payday }) => within(period, payday))
  const { desde, hasta } = period
  yield tool('consultar_caja', { desde, hasta }, readFrom('Liquidaciones', paid, period), 1200)
  if (!paid.length) return yield say(`No hay liquidaciones de tarjetas ${period.label}.`)
  const by = (heading: string, keyOf: (settlement: Settlement) => string) =>
    table(
      [heading, 'Ventas', 'Comisiones', 'Sobre ventas'],
      ranked(paid, keyOf, feesOf).map(({ key, members, cents }) => [
        key,
        money(grossOf(members)),
        money(cents),
        percent(cents, grossOf(members)),
      ]),
    )
  yield say(
    `${capitalize(period.label)} las tarjetas te cobraron **${money(feesOf(paid))}** de comisiones, el ${percent(feesOf(paid), grossOf(paid))} de lo vendido en ${count(paid.length, 'liquidación', 'liquidaciones')}.`,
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
