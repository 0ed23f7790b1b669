/*
 * Answers how the company's cash will develop over the coming days. The number of days comes from
 * the message, the projection is computed by week, and its summary feeds both the lookup card and
 * the sentence that follows.
 */
import { clamp } from '#base/values.ts'
import { formatDate } from '#locale/formatDates.ts'
import { cashProjection } from '../../areas/treasury/projection.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { formatMoney, pluralize, recordsForQuestion, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* answerCashProjection(context: ScriptContext): Steps {
  const { today } = context
  // With no number before "dias" the answer covers 30 days. The clamp keeps the rest in range: "60
  // dias" gives 60, "900 dias" gives 365 and "0 dias" gives 1.
  const days = clamp(Number(/(\d+) dias/.exec(context.words)?.[1] ?? 30), 1, 365)
  const scope = { ...scopeOf(context.demo, context.session), today, matches: recordsForQuestion(context).isVisible }
  // The long lists are taken out by name so that `summary`, which is spread into the card, holds
  // only what remains.
  const { tramos, saldos, vencidas_lista, mayores_entradas, mayores_salidas, ...summary } = cashProjection(
    scope,
    days,
    'semana',
  )
  const { hasta, saldo_inicial: balance, flujo_neto: net, primer_saldo_negativo: firstNegative } = summary
  const movements = tramos.flatMap(({ movimientos = [] }) => movimientos)

  yield toolCall(
    'consultar_caja',
    { hasta },
    { ...resultWithSource('Bancos', movements, { desde: today, hasta }), card: 'resumen_caja', ...summary },
    1300,
  )
  // A first negative date takes precedence over the net change. The verb already tells the
  // direction, hence the absolute value, and the factor 100 turns pesos into cents. With a null
  // balance the text makes no promise about staying above zero.
  yield say(
    firstNegative
      ? `Con lo que ya tenés para cobrar y pagar, **la caja queda en negativo el ${formatDate(firstNegative)}**.`
      : `En ${pluralize(days, 'día')} la caja ${net < 0 ? 'baja' : 'sube'} **${formatMoney(Math.abs(net) * 100)}**${balance === null ? '. No podés ver los saldos, así que no sé si alcanza' : ', y no queda en negativo'}.`,
    'Tomé en cuenta las facturas, las órdenes de compra, los servicios, los cheques y las liquidaciones de tarjetas en pesos que vencen en esos días. No incluí lo que ya venció, los sueldos ni las ventas que todavía no hiciste.',
  )
}

export default [
  {
    reads: 'movements',
    needs: 'ver_conciliacion',
    when: /(como viene|proyeccion de|proyecta\w*|flujo de) (la )?(caja|fondos)(?! de carton)|(sin|alcanza la) plata/,
    example: '¿Cómo viene la caja en los próximos 60 días?',
    steps: answerCashProjection,
  },
] satisfies Script[]
