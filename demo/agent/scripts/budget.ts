import type { BudgetWidgetData } from '#core/api/objectRecords.ts'
import { sectionsOf } from '../../board/sections.ts'
import { computeWidgetData } from '../../board/widgets.ts'
import { monthName } from '../periods.ts'
import { formatMoney, formatPercent } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const pesosToCents = (pesos: number | null) => Math.round(100 * (pesos ?? 0))

/** Uses the data of the budget widget, so that the answer matches the screen. */
function* answerBudget({ demo, session, request }: ScriptContext): Steps {
  const section = sectionsOf(session.organization, demo).find(({ widgets }) =>
    widgets.some(({ tipo }) => tipo === 'presupuesto'),
  )
  const widget = section?.widgets.find(({ tipo }) => tipo === 'presupuesto')
  if (!section || !widget) return yield say('No hay ningún presupuesto cargado en tus secciones.')
  const { resumen, meses } = computeWidgetData(demo, session, widget, {
    sociedad: request.sociedad ?? '',
  }) as BudgetWidgetData
  const [planned, actual] = [pesosToCents(resumen.presupuesto), pesosToCents(resumen.real)]
  const running = meses.at(-1)
  yield toolCall('consultar_registros', {}, { cantidad: meses.length, ...resumen })
  yield say(
    resumen.meses_comparados > 0 &&
      `En los meses del año que ya terminaron facturaste **${formatMoney(actual)}**. Es el **${formatPercent(actual, planned)}** de los ${formatMoney(planned)} previstos.`,
    running &&
      `En ${monthName(running.mes)} ya facturaste ${formatMoney(pesosToCents(running.real))} de ${formatMoney(pesosToCents(running.presupuesto))}.`,
    `El detalle de cada mes está en [${section.titulo}](/s/${section.id}).`,
  )
}

export default [
  {
    reads: 'invoices',
    needs: 'ver_facturacion',
    when: /(contra|con|cumpl\w+|como va|avance del?) (el |nuestro )?presupuesto/,
    example: '¿Cómo venimos contra el presupuesto?',
    steps: answerBudget,
  },
] satisfies Script[]
