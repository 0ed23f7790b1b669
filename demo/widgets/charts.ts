/*
 * Builds the points or series of a chart, and the detail behind one of its points. `computeChart`
 * finds the facts and groups them as `groupingOf` decides. Groups that are not periods return at
 * once, while periods go on to a split into series or to a comparison with an earlier span.
 * `detail` uses the same `groupingOf`, so that a point's `ref` is looked up in the grouping that
 * drew it.
 */
import { asText } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload, WidgetPoint } from '#core/api/widgetRecords.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { sumOf } from '../company/sums.ts'
import { createDetail } from '../figures/details.ts'
import { computeFigure, type Fact, findFacts, permissionForWidget } from '../figures/facts.ts'
import {
  factsOfPoint,
  findComparisonFacts,
  groupByPeriod,
  groupFacts,
  isPeriodUnit,
  periodOfFacts,
} from '../figures/groups.ts'
import type { Scope } from '../routes/scopeOf.ts'
import { centsToUnits } from '../routes/units.ts'

const GROUPED_BY_KIND: Record<string, string> = {
  calor: 'dia',
  linea: 'dia',
  area: 'dia',
  columnas: 'mes',
  apilado: 'mes',
  mapa: 'provincia',
}

/**
 * Returns the base amount and the rate of a tax. If an entry reports no base amount, returns only the tax's share of
 * the gross amount.
 */
function describeTaxBasis(facts: Fact[]): Partial<WidgetPoint> {
  const cents = sumOf(facts, ({ costo }) => costo ?? 0)
  // Several facts can come from one record, so the Map keeps one gross amount for each record. Two
  // facts of a record with a gross of 1000 add 1000, not 2000.
  const gross = sumOf([...new Map(facts.map(({ record, bruto }) => [record, bruto ?? 0])).values()], (each) => each)
  const bases = facts.flatMap(({ deduction }) => deduction?.baseCents ?? [])
  // Dividing the tax of all facts by the base of only some would inflate the rate. One missing
  // base therefore sets this to 0, which leaves both the base and the rate out of the result.
  const basis = bases.length === facts.length ? sumOf(bases, (each) => each) : 0
  const wrongRates = facts.filter(({ deduction }) => {
    if (!deduction?.baseCents || !deduction.rateBp) return false
    // A base of 100000 cents at a rate of 300 gives an expected 3000 cents. Differences of up to
    // 100 cents are accepted.
    return Math.abs((deduction.baseCents * deduction.rateBp) / 10_000 - deduction.cents) > 100
  })
  return {
    bruto: centsToUnits(gross),
    porcentaje_bruto: gross ? (100 * cents) / gross : null,
    cobertura_base: { con_base: bases.length, total: facts.length },
    ...(basis && { base_impuesto: centsToUnits(basis), tasa_sobre_base: (100 * cents) / basis }),
    ...(wrongRates.length && {
      revision: 'revisar',
      avisos: wrongRates
        .slice(0, 3)
        .map(({ number }) => `En la liquidación ${number} el importe no coincide con su alícuota.`),
    }),
  }
}

/**
 * The source's own grouping wins over the default of the chart's kind. Kinds without a default
 * group taxes by concept and other facts by store.
 */
const groupingOf = ({ tipo, fuente }: WidgetRecord) =>
  fuente?.agrupar ?? GROUPED_BY_KIND[tipo] ?? (fuente?.origen === 'impuestos' ? 'concepto' : 'comercio')

function computeChart(scope: Scope, widget: WidgetRecord): WidgetPayload {
  const { tipo, fuente: source = {} } = widget
  const facts = findFacts(scope, source)
  if (!facts.length) return { puntos: [], total: null }
  const areTaxes = source.origen === 'impuestos'
  const by = groupingOf(widget)
  const total = computeFigure(facts, source).valor

  if (!isPeriodUnit(by)) {
    const groups = groupFacts(facts, by, source)
    const withBasis = areTaxes && tipo === 'desglose' && by === 'concepto'
    return {
      total,
      puntos: groups.map(({ point, members }) => ({ ...point, ...(withBasis && describeTaxBasis(members)) })),
    }
  }

  // The span comes from all the facts and is reused for each series, so that the values of a group
  // with few facts still line up by position with `claves`.
  const span = periodOfFacts(scope, facts)
  const puntos = groupByPeriod(scope, facts, span, by, source)
  const valuesOf = (some: Fact[]) => groupByPeriod(scope, some, span, by, source).map(({ valor }) => valor)
  if (source.dividir) {
    const groups = groupFacts(facts, asText(source.dividir), source)
    return {
      claves: puntos.map(({ clave }) => clave),
      series: groups.map(({ point, members }) => ({ nombre: point.clave, valores: valuesOf(members) })),
    }
  }
  const earlier = source.comparar ? findComparisonFacts(scope, source) : null
  // Empty periods are dropped from `calor` only here. With a comparison they stay, because
  // `valores` matches `puntos` by position.
  if (!earlier?.facts.length)
    return { total, puntos: tipo === 'calor' ? puntos.filter(({ cantidad }) => cantidad) : puntos }
  // Use null before the company's first record. A 0 would mean that it sold nothing.
  const before = groupByPeriod(scope, earlier.facts, earlier.span, by, source)
  // If this is 2, the first two values become null. If no period has records it is -1, and no
  // index is below it.
  const firstKnown = before.findIndex(({ cantidad }) => cantidad)
  const valores = puntos.map((_, index) => (index < firstKnown ? null : (before[index]?.valor ?? null)))
  return { total, puntos, comparacion: { valores } }
}

export default {
  kinds: ['barras', 'columnas', 'linea', 'area', 'apilado', 'dona', 'desglose', 'calor', 'mapa'],
  needs: permissionForWidget,
  data: computeChart,
  detail(scope, widget, ref) {
    const facts = findFacts(scope, widget.fuente)
    return createDetail(
      scope,
      ref === null ? facts : factsOfPoint(scope, facts, groupingOf(widget), ref),
      widget.fuente,
    )
  },
} satisfies WidgetFile
