/*
 * Answers what was sold at the counter, from the rows of the till's shifts. One list serves the
 * lookup, the sentence about the open shift and the table, so all three show the same amounts.
 */
import { formatDate } from '#locale/formatDates.ts'
import { shiftsOf } from '../../areas/counter/seed.ts'
import { shiftRow } from '../../areas/counter/till.ts'
import {
  formatMarkdownTable,
  formatMoney,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* answerCounterSales(context: ScriptContext): Steps {
  // `map` has already made a new array, so `reverse` doesn't disturb the order of the source. The
  // table starts with the shift that came last there.
  const shifts = shiftsOf(recordsForQuestion(context).company, context.demo).map(shiftRow).reverse()
  // Searches the reversed list, so if several shifts are open, the one that came last in the
  // source is described.
  const open = shifts.find(({ estado }) => estado === 'abierto')
  yield toolCall('consultar_caja', {}, resultWithSource('Punto de venta', shifts))
  yield say(
    open
      ? `En el turno abierto de ${open.cajaNombre} se vendieron **${formatMoney(open.totalVendidoCentavos)}**, en ${pluralize(open.cantidadVentas, 'venta')}. En el cajón tiene que haber ${formatMoney(open.efectivoEsperadoCentavos)} en efectivo.`
      : 'No hay ningún turno abierto en el [punto de venta](/pos).',
    formatMarkdownTable(
      ['Turno', 'Ventas', 'Vendido'],
      shifts.map((shift) => [
        formatDate(shift.abiertoAt),
        shift.cantidadVentas,
        formatMoney(shift.totalVendidoCentavos),
      ]),
    ),
  )
}

export default [
  {
    needs: 'ver_facturacion',
    when: /\bmostrador\b|punto de venta/,
    example: '¿Cuánto vendimos hoy en el mostrador?',
    steps: answerCounterSales,
  },
] satisfies Script[]
