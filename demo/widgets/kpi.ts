/*
 * Computes one figure with its earlier value, tone and trend, plus details by group and progress
 * towards a goal when the source asks for them. `computeKpi` derives the figure, trend and details
 * from the same facts, so that they agree, and finds the comparison facts separately.
 */
import { asNumber, asRecord, asText } from '#base/values.ts'
import type { KpiPayload, WidgetSource } from '#core/api/widgetRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { computeFigure, findFacts, monthlyBudget, permissionForWidget, relativeChange } from '../figures/facts.ts'
import { findComparisonFacts, groupByPeriod, groupFacts, periodOfFacts } from '../figures/groups.ts'
import type { Scope } from '../routes/scopeOf.ts'

/**
 * Tests `alerta` first, so a value past both limits gets that tone. With `peor` set to 'bajo',
 * limits of 10 and 20 give 15 the tone `atencion`. A value equal to a limit does not pass it, and
 * null has no tone.
 */
function toneOf(value: number | null, limits: WidgetSource['umbral']) {
  const passes = (limit?: number) =>
    value !== null && limit !== undefined && (limits?.peor === 'bajo' ? value < limit : value > limit)
  return (['alerta', 'atencion'] as const).find((tone) => passes(limits?.[tone]))
}

function computeKpi(scope: Scope, source: WidgetSource = {}): KpiPayload {
  const facts = findFacts(scope, source)
  const now = computeFigure(facts, source)
  const earlier = findComparisonFacts(scope, source)
  const anterior = earlier?.facts.length ? computeFigure(earlier.facts, source).valor : null
  const span = periodOfFacts(scope, facts)
  const length = daysBetween(span.desde, span.hasta)
  // A length of up to 31 days is drawn by day, 32 to 120 by week, and more by month.
  const step = length > 120 ? 'mes' : length > 31 ? 'semana' : 'dia'
  // An amount set in `contra` wins over the budget. A goal of 0 leaves `contra` out of the result,
  // which also avoids dividing by zero.
  const goal = asNumber(asRecord(source.contra).valor) ?? monthlyBudget(scope, source.contra)
  return {
    ...now,
    anterior,
    variacion: relativeChange(now.valor, anterior),
    periodo_anterior: earlier?.span,
    tono: toneOf(now.valor, source.umbral),
    tendencia: facts.length ? groupByPeriod(scope, facts, span, step, source).map(({ valor }) => ({ valor })) : [],
    ...(source.agrupar && {
      detalles: groupFacts(facts, source.agrupar, source).map(({ point }) => ({
        titulo: point.clave,
        valor: point.valor,
      })),
    }),
    ...(goal && {
      contra: {
        titulo: asText(asRecord(source.contra).titulo) || 'Meta',
        valor: goal,
        avance: now.valor && now.valor / goal,
      },
    }),
  }
}

export default {
  kinds: ['kpi', 'progreso'],
  needs: permissionForWidget,
  data: (scope, { fuente }) => computeKpi(scope, fuente),
} satisfies WidgetFile
