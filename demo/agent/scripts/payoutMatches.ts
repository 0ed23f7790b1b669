import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { payoutStatus } from '../../areas/treasury/payouts.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

function* matchPayouts({ demo, session, request }: ScriptContext): Steps {
  const { falta_llegar: late, sin_cruzar: uncrossed } = payoutStatus(
    scopeOf(demo, session, { sociedad: request.sociedad }),
  )
  const payouts = (n: number) => pluralize(n, 'liquidación', 'liquidaciones')
  yield toolCall('conciliar', {}, { abrir: '/conciliacion' }, 1400)
  yield say(
    late.cantidad
      ? `No encontré en los extractos **${payouts(late.cantidad)}**, por **${formatMoney(late.monto)}**. El atraso más antiguo es del ${formatDate(late.desde)}: para verlo en Conciliación, el período tiene que llegar hasta ese día.`
      : 'No hay liquidaciones atrasadas.',
    uncrossed.cantidad > 0 &&
      `Dejé afuera ${payouts(uncrossed.cantidad)} de entidades que todavía no se cruzan con el banco.`,
  )
}

export default [
  {
    reads: 'settlements',
    needs: 'ver_conciliacion',
    when: /(cruza|concilia)\w* las liquidaciones.*/,
    example: 'Cruzá las liquidaciones con el banco.',
    steps: matchPayouts,
  },
] satisfies Script[]
