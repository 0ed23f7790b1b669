/*
 * Sets the current facts beside those of the comparison span, with one row for each group and a
 * total for each side. Groups are matched by `ref`, so two with the same name stay apart.
 */
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { computeFigure, type Fact, findFacts, permissionForWidget, relativeChange } from '../figures/facts.ts'
import { findComparisonFacts, groupFacts } from '../figures/groups.ts'

export default {
  kinds: ['comparativo', 'mosaico'],
  needs: permissionForWidget,
  data(scope, { fuente }): WidgetPayload {
    const [now, before] = [findFacts(scope, fuente), findComparisonFacts(scope, fuente)?.facts ?? []]
    // A side without facts has a null total, which keeps it distinct from a total of 0.
    const totalOf = (facts: Fact[]) => (facts.length ? computeFigure(facts, fuente).valor : null)
    const byGroup = (facts: Fact[]) =>
      new Map(groupFacts(facts, fuente?.agrupar ?? 'comercio', fuente).map(({ point }) => [point.ref, point]))
    const [current, previous] = [byGroup(now), byGroup(before)]
    // Current groups come first, then those found only earlier. A `ref` on both sides keeps its
    // current position but takes its name from the earlier point.
    const rows = [...new Map([...current, ...previous]).values()].map(({ clave, ref }) => {
      const [actual, anterior] = [current.get(ref)?.valor ?? null, previous.get(ref)?.valor ?? null]
      // Rounding removes floating-point residue: 0.3 - 0.1 becomes 0.2.
      const diferencia = actual === null || anterior === null ? null : Math.round((actual - anterior) * 100) / 100
      return { clave, actual, anterior, diferencia, variacion: relativeChange(actual, anterior) }
    })
    return { filas_comparativo: rows, total_actual: totalOf(now), total_anterior: totalOf(before) }
  },
} satisfies WidgetFile
