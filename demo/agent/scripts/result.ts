/*
 * Answers how the operating result was in the period that the message names. It checks a second
 * permission, takes the summary and the lines from the profitability workspace, and turns them
 * into a sentence and a table.
 */
import { capitalize } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { profitabilityWorkspace } from '../../areas/result/workspace.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { MONTHS, periodInMessage } from '../periods.ts'
import { formatMarkdownTable, formatMoney, formatPercent } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * The workspace gives amounts in pesos but formatMoney takes cents, so 1500 is passed on as
 * 150000.
 */
const formatPesos = (amount: number) => formatMoney(amount * 100)

/** Uses the lines of the result's own screen, so that both show the same. */
function* answerResult(context: ScriptContext): Steps {
  const { demo, session, request } = context
  // The script list only asks for ver_impuestos, so the permission for invoices is checked here.
  // It must stay before the workspace call, so that a refused user gets no figures.
  if (!hasPermission(session.user.access, 'ver_facturacion'))
    return yield say(
      'No puedo armar el resultado porque no tenés permiso para ver la facturación. Pedíselo a un administrador de tu empresa.',
    )
  const { desde, hasta, label } = periodInMessage(context)
  const { resumen, cascada } = profitabilityWorkspace(
    scopeOf(demo, session, { desde, hasta, sociedad: request.sociedad ?? '' }),
  )
  yield toolCall('ver_resultado', { desde, hasta }, { lineas: cascada.length }, 1400)
  yield say(
    `${capitalize(label)} el resultado operativo fue de **${formatPesos(resumen.resultado_operativo)}**, el ${formatPercent(resumen.resultado_operativo, resumen.ingresos_brutos)} de los ingresos.`,
    formatMarkdownTable(
      ['Concepto', 'Importe'],
      cascada.map((line) => [line.label, formatPesos(line.actual)]),
    ),
    'Es en pesos y antes de sueldos. El detalle por canal y por sucursal está en la sección [Resultado](/s/resultado).',
  )
}

/**
 * The pattern is built from a string because it includes MONTHS, so its backslashes are doubled.
 * It accepts "resultado operativo" alone, but a plain "resultado" needs a month or a year after
 * it.
 */
export default [
  {
    reads: 'invoices',
    needs: 'ver_impuestos',
    when: new RegExp(`\\bresultado (operativo|del? (este |ultimo )?(mes|ano|${MONTHS}))\\b`),
    example: '¿Cómo fue el resultado del mes pasado?',
    steps: answerResult,
  },
] satisfies Script[]
