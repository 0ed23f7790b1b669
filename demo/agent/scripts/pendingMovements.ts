import type { Side } from '#core/api/bankAccountingRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { openRun } from '../../areas/reconciliation/openRun.ts'
import { runsOf, typeOfRun } from '../../areas/reconciliation/runs.ts'
import { sumOf } from '../../company/sums.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { formatMarkdownTable, formatMoney, pluralize, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const ON_THE_WAY_DAYS = 30
const LISTED = 5
const SIDES: Side[] = ['banco', 'contabilidad']

/**
 * Finds the reconciliation by its number of pending movements, because the message from the screen contains only that
 * number.
 */
function findPendingMovements(context: ScriptContext) {
  const scope = scopeOf(context.demo, context.session)
  const type = /\b(ventas?|vendas?|sales?)\b/.test(context.words) ? 'ventas' : 'banco'
  const sides = /^(agrup|group)/.test(context.words) ? SIDES : SIDES.toReversed()
  const open = runsOf(scope)
    .filter((run) => typeOfRun(run) === type)
    .map((run) => openRun(scope, run))
  const pending = sides.flatMap((side) =>
    open.map(({ run, lines, groupOf }) => ({
      run,
      lines: lines.filter((line) => line.side === side && !groupOf(line)),
    })),
  )
  return pending.find(({ lines }) => lines.length === Number(/\d+/.exec(context.words)?.[0])) ?? pending[0]
}

function* answerPendingMovements(context: ScriptContext): Steps {
  const pending = findPendingMovements(context)
  if (!pending?.lines.length) return yield say('Ahí no queda ningún movimiento sin conciliar.')
  const { run, lines } = pending
  const old = lines.filter(({ date }) => date < addDays(context.today, -ON_THE_WAY_DAYS))
  const formatTotal = (some: typeof lines) => formatMoney(sumOf(some, ({ cents }) => cents))
  yield toolCall('ver_cruces', {}, resultWithSource('Conciliación', lines), 1200)
  yield say(
    `En **${run.entry.nombre_asociacion}** hay ${pluralize(lines.length, 'movimiento')} sin conciliar, por **${formatTotal(lines)}**.`,
    `De los últimos ${ON_THE_WAY_DAYS} días: ${lines.length - old.length}. Quizás solo hay que esperar unos días.`,
    old.length > 0 && `Más viejos: ${old.length}, por **${formatTotal(old)}**. Revisá primero los más grandes:`,
    formatMarkdownTable(
      ['Fecha', 'Movimiento', 'Importe'],
      old
        .toSorted((a, b) => Math.abs(b.cents) - Math.abs(a.cents))
        .slice(0, LISTED)
        .map(({ date, text, cents }) => [formatDate(date), text, formatMoney(cents)]),
      2,
    ),
  )
}

export default [
  {
    reads: 'movements',
    priority: 11,
    needs: 'ver_conciliacion',
    when: /^(agrup|group|revis|review|anali[sz]|analy).* \d+ .*(pend|unmatched)/,
    example:
      'Revisá las 12 ventas pendientes (Facturación) y decime cuáles están en camino de cobro y cuáles tienen diferencia.',
    steps: answerPendingMovements,
  },
] satisfies Script[]
