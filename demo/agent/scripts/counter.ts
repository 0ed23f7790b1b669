import { formatDate } from '#locale/formatDates.ts'
import { shiftsOf } from '../../areas/counter/seed.ts'
import { shiftRow } from '../../areas/counter/till.ts'
import { formatMoney, pluralize, readFrom, recordsForQuestion, table } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* counterSales(ask: ScriptContext): Steps {
  const shifts = shiftsOf(recordsForQuestion(ask).company, ask.demo).map(shiftRow).reverse()
  const open = shifts.find(({ estado }) => estado === 'abierto')
  yield toolCall('consultar_caja', {}, readFrom('Punto de venta', shifts))
  yield say(
    open
      ? `En el turno abierto de ${open.cajaNombre} se vendieron **${formatMoney(open.totalVendidoCentavos)}**, en ${pluralize(open.cantidadVentas, 'venta')}. En el cajón tiene que haber ${formatMoney(open.efectivoEsperadoCentavos)} en efectivo.`
      : 'No hay ningún turno abierto en el [punto de venta](/pos).',
    table(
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
    steps: counterSales,
  },
] satisfies Script[]
