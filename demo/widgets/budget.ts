/*
 * Compares each month's facts with one fixed monthly budget and sums up the finished months.
 * Amounts stay in whole cents until `compareWithBudget`, which serves both the months and the
 * summary, converts them to units.
 */
import type { BudgetWidgetData } from '#core/api/objectRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { sumOf } from '../company/sums.ts'
import { findFacts, monthlyBudget, permissionForWidget } from '../figures/facts.ts'
import { groupByPeriod, periodOfFacts } from '../figures/groups.ts'
import { centsToUnits } from '../routes/units.ts'

/**
 * With 100000 cents planned and 90000 actual, the deviation is -10000 cents and the ratio is 0.9.
 * A planned amount of 0 gives a null ratio instead of a division by zero.
 */
const compareWithBudget = (planned: number, actual: number, isOver: boolean) => ({
  presupuesto: centsToUnits(planned),
  real: centsToUnits(actual),
  desvio: isOver ? centsToUnits(actual - planned) : null,
  cumplimiento: isOver && planned ? actual / planned : null,
})

export default {
  kinds: ['presupuesto'],
  needs: permissionForWidget,
  /** Compares each month with the budget, except the current month, because it is not over yet. */
  data(scope, { fuente }): BudgetWidgetData {
    const planned = 100 * monthlyBudget(scope, fuente)
    const facts = findFacts(scope, fuente)
    // A month without a value counts as 0. Rounding keeps the later sums in whole cents.
    const months = groupByPeriod(scope, facts, periodOfFacts(scope, facts), 'mes', fuente).map(({ clave, valor }) => ({
      mes: clave,
      actual: Math.round(100 * (valor ?? 0)),
      isOver: clave < monthOf(scope.today),
    }))
    // The summary multiplies the budget by the number of these months, so that both sides cover
    // the same time.
    const over = months.filter(({ isOver }) => isOver)
    return {
      meses: months.map(({ mes, actual, isOver }) => ({ mes, ...compareWithBudget(planned, actual, isOver) })),
      resumen: {
        ...compareWithBudget(
          planned * over.length,
          sumOf(over, ({ actual }) => actual),
          over.length > 0,
        ),
        meses_comparados: over.length,
      },
      mejor: 'mas',
    }
  },
} satisfies WidgetFile
