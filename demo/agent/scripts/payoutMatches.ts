import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { payoutStatus } from '../../areas/treasury/payouts.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* answerPayoutMatches({ demo, session, request }: ScriptContext): Steps {
  const { falta_llegar: late, sin_cruzar: uncrossed } = payoutStatus(
    scopeOf(demo, session, { sociedad: request.sociedad }),
  )
  const formatPayoutCount = (n: number) => pluralize(n, 'liquidación', 'liquidaciones')
  yield toolCall('conciliar', {}, { abrir: '/conciliacion' }, 1400)
  yield say(
    late.cantidad
      ? `No llegó al banco el pago de **${formatPayoutCount(late.cantidad)}**, por **${formatMoney(late.monto)}**. La más atrasada es del ${formatDate(late.desde)}: para verla en Conciliación, elegí un período que incluya ese día.`
      : 'No hay pagos de tarjetas atrasados.',
    uncrossed.cantidad > 0 &&
      `No revisé ${formatPayoutCount(uncrossed.cantidad)} de tarjetas que todavía no se concilian con el banco.`,
  )
}

export default [
  {
    reads: 'settlements',
    needs: 'ver_conciliacion',
    when: /(cruza|concilia)\w* las liquidaciones.*/,
    example: 'Cruzá las liquidaciones con el banco.',
    steps: answerPayoutMatches,
  },
] satisfies Script[]
