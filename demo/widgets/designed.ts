import type { VisualizationRow } from '#core/api/visualizationRecords.ts'
import type { WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { sumOf } from '../company/sums.ts'
import { type Fact, findFacts, permissionForWidget } from '../figures/facts.ts'
import { groupByPeriod, groupFacts, isPeriodUnit, periodOfFacts } from '../figures/groups.ts'
import type { Scope } from '../routes/scopeOf.ts'

const WEEK = 7

const divideRounded = (amount: number, count: number) => Math.round((amount / count) * 100) / 100

const toFigures = ({ valor, cantidad = 0 }: WidgetPoint) => ({
  importe: valor,
  operaciones: cantidad,
  ticket_promedio: valor !== null && cantidad ? divideRounded(valor, cantidad) : null,
})

/** Returns the average of the seven days that end with this one, or null for the first six days. */
const averageOfWeek = (days: WidgetPoint[], index: number) =>
  index < WEEK - 1
    ? null
    : divideRounded(
        sumOf(days.slice(index + 1 - WEEK, index + 1), ({ valor }) => valor ?? 0),
        WEEK,
      )

/** Adds its `ref` to a name that several groups have, because a designed chart tells groups apart only by name. */
function groupByUniqueName(facts: Fact[], by: string, source: WidgetSource) {
  const groups = groupFacts(facts, by, source)
  const byName = Map.groupBy(groups, ({ point }) => point.clave)
  return groups.map(({ point, members }) => {
    const isRepeated = (byName.get(point.clave)?.length ?? 0) > 1
    return { name: isRepeated ? `${point.clave} (${point.ref})` : point.clave, point, members }
  })
}

/**
 * Returns one row for each period or group of `agrupar`. If `dividir` is set, each of its groups (`grupo`) has its own
 * rows.
 */
function designedRows(scope: Scope, source: WidgetSource = {}): VisualizationRow[] {
  const { agrupar = 'dia', dividir } = source
  const all = findFacts(scope, source)
  if (!all.length) return []

  function rowsOf(facts: Fact[]): VisualizationRow[] {
    if (!isPeriodUnit(agrupar)) {
      return groupByUniqueName(facts, agrupar, source).map(({ name, point }) => ({ nombre: name, ...toFigures(point) }))
    }
    return groupByPeriod(scope, facts, periodOfFacts(scope, all), agrupar, source).map((point, index, points) => ({
      fecha: point.clave,
      ...toFigures(point),
      ...(agrupar === 'dia' && { promedio: averageOfWeek(points, index) }),
    }))
  }

  if (typeof dividir !== 'string') return rowsOf(all)
  return groupByUniqueName(all, dividir, source).flatMap(({ name, members }) =>
    rowsOf(members).map((row) => ({ grupo: name, ...row })),
  )
}

/** The agent's own pages (`../areas/views.ts`) get the same rows as a designed chart. */
export default {
  kinds: ['visualizacion', 'vista'],
  needs: permissionForWidget,
  data: (scope, { fuente }) => ({ visualizacion: { filas: designedRows(scope, fuente) } }),
} satisfies WidgetFile
