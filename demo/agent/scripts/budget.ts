import type { BudgetWidgetData } from '#core/api/objectRecords.ts'
import { sectionsOf } from '../../board/sections.ts'
import { widgetData } from '../../board/widgets.ts'
import { monthName } from '../periods.ts'
import { money, percent } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const inCents = (pesos: number | null) => Math.round(100 * (pesos ?? 0))

/** Uses the data of the budget widget, so that the answer matches the screen. */
function* progress({ demo, session, request }: Ask): Steps {
  const section = sectionsOf(session.organisation, demo).find(({ widgets }) =>
    widgets.some(({ tipo }) => tipo === 'presupuesto'),
  )
  const widget = section?.widgets.find(({ tipo }) => tipo === 'presupuesto')
  if (!section || !widget) return yield say('No hay ningún presupuesto cargado en tus secciones.')
  const { resumen, meses } = widgetData(demo, session, widget, {
    sociedad: request.sociedad ?? '',
  }) as BudgetWidgetData
  const [planned, actual] = [inCents(resumen.presupuesto), inCents(resumen.real)]
  const running = meses.at(-1)
  yield tool('consultar_registros', {}, { cantidad: meses.length, ...resumen })
  yield say(
    resumen.meses_comparados > 0 &&
      `En los meses cerrados del año facturaste **${money(actual)}** contra ${money(planned)} previstos: el **${percent(actual, planned)}**.`,
    running &&
      `En ${monthName(running.mes)} van ${money(inCents(running.real))} de ${money(inCents(running.presupuesto))}.`,
    `El detalle de cada mes está en [${section.titulo}](/s/${section.id}).`,
  )
}

export default [
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /(contra|con|cumpl\w+|como va|avance del?) (el |nuestro )?presupuesto/,
    example: '¿Cómo venimos contra el presupuesto?',
    steps: progress,
  },
] satisfies Script[]
