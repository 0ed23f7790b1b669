import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type {
  TaxBreakdownRow,
  TaxConceptRow,
  TaxDailyRecord,
  TaxDayFigures,
  TaxesSummary,
  TaxesWorkspaceData,
  TaxOrigin,
} from '#core/api/taxRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { CHARGES, DEDUCTIONS } from '../../company/money/concepts.ts'
import type { Settlement, Terminal } from '../../company/money/records.ts'
import { groupedBy } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { lastMonths } from '../../routes/periods.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { taxAlerts } from './alerts.ts'
import {
  deductionsOf,
  type Entry,
  entriesIn,
  provinceCode,
  settlementsIn,
  shareOf,
  sumAmounts,
  sumSettledGross,
  taxFigures,
} from './entries.ts'

const TREND_MONTHS = 12

const totalsByKind = (entries: Entry[]) => ({
  retenciones_percepciones: sumAmounts(entries, 'retenciones', 'percepciones'),
  iva_credito: sumAmounts(entries, 'iva'),
  comisiones_financiero: sumAmounts(entries, 'comisiones'),
})

const taxTotals = (entries: Entry[]) => ({ ...totalsByKind(entries), total_descontado: sumAmounts(entries) })

function taxesSummary(scope: Scope, entries: Entry[], settled: Settlement[]): TaxesSummary {
  const from = (wanted: TaxOrigin) => entries.filter(({ origin }) => origin === wanted)
  const [gross, deducted] = [sumSettledGross(settled), taxTotals(entries)]
  return {
    ...deducted,
    pct_bruto: shareOf(deducted.total_descontado, gross),
    retenciones_percepciones_pct: shareOf(deducted.retenciones_percepciones, gross),
    iva_credito_pct: shareOf(deducted.iva_credito, gross),
    comisiones_financiero_pct: shareOf(deducted.comisiones_financiero, gross),
    bruto_liquidado: gross,
    liquidaciones: settled.length,
    por_origen: { liquidaciones: sumAmounts(from('liquidaciones')), bancos: sumAmounts(from('bancos')) },
    anterior: scope.previous && taxTotals(entriesIn(scope.withPeriod(scope.previous))),
  }
}

function conceptRow(entries: Entry[], settledBy: Map<string, Settlement[]>): TaxConceptRow {
  const first = entries[0] as Entry
  return {
    origen: first.origin,
    plataforma: first.platform,
    plataforma_nombre: first.platformName,
    concepto_codigo: first.code,
    concepto: first.name,
    categoria: first.category,
    jurisdiccion_codigo: provinceCode(first),
    jurisdiccion: first.province,
    familia_nombre: first.origin === 'bancos' ? 'Bancos' : 'Procesadoras',
    ...taxFigures(entries, settledBy.get(first.platform) ?? []),
  }
}

const breakdownOf = (scope: Scope, settled: Settlement[], toGroup: (terminal: Terminal) => NamedGroup) =>
  groupedBy(settled, ({ terminal }) => toGroup(terminal).clave).map(([, own]): TaxBreakdownRow => {
    const entries = deductionsOf(scope, own)
    const [gross, total] = [sumSettledGross(own), sumAmounts(entries)]
    return {
      ...toGroup((own[0] as Settlement).terminal),
      retenciones: sumAmounts(entries, 'retenciones'),
      percepciones: sumAmounts(entries, 'percepciones'),
      iva: sumAmounts(entries, 'iva'),
      comisiones: sumAmounts(entries, 'comisiones'),
      bruto_liquidado: gross,
      total_descontado: total,
      alicuota_efectiva: shareOf(total, gross),
      liquidaciones: own.length,
    }
  })

export function taxesWorkspace(scope: Scope): TaxesWorkspaceData {
  const [entries, settled] = [entriesIn(scope), settlementsIn(scope)]
  const periodo = scope.periodToShow(entries.map(({ day }) => ({ date: day })))
  const settledBy = Map.groupBy(settled, ({ terminal }) => terminal.processor.platform)
  const concepts = groupedBy(entries, ({ origin, platform, code, province }) =>
    [origin, platform, code, province].join(),
  )
  const year = entriesIn(scope.withPeriod(lastMonths(periodo.hasta, TREND_MONTHS)))
  return {
    periodo,
    resumen: taxesSummary(scope, entries, settled),
    bruto_por_plataforma: Object.fromEntries(
      [...settledBy].map(([platform, own]) => [platform, sumSettledGross(own) ?? 0]),
    ),
    filas: concepts.map(([, own]) => conceptRow(own, settledBy)),
    por_sucursal: breakdownOf(scope, settled, ({ store }) => ({ clave: store.id, nombre: store.name })),
    por_tarjeta: breakdownOf(scope, settled, ({ card }) => ({ clave: card, nombre: card })),
    evolucion: groupedBy(year, ({ day }) => monthOf(day)).map(([mes, own]) => ({
      mes,
      ...totalsByKind(own),
      otros: sumAmounts(own, 'otros'),
      total: sumAmounts(own),
    })),
    alertas: taxAlerts(scope, entries),
  }
}

function dayFigures(entries: Entry[], settled: Settlement[]): TaxDayFigures {
  const { liquidaciones, base, alicuota_efectiva: alicuota, alicuota_fuente, importe } = taxFigures(entries, settled)
  return { liquidaciones, base, alicuota, alicuota_fuente, importe }
}

/** Returns the days of `concepto`, of all provinces or of `jurisdiccion` (`__none__`: only entries without one). */
export function taxDays(scope: Scope): TaxDailyRecord {
  const { concepto, jurisdiccion } = scope.filters
  const [, concept] =
    Object.entries({ ...DEDUCTIONS, ...CHARGES }).find(([code]) => code === concepto) ??
    rejectRequest(404, 'Ese concepto no existe.')
  const entries = entriesIn(scope).filter(
    (entry) => entry.code === concepto && (!jurisdiccion || jurisdiccion === (provinceCode(entry) ?? '__none__')),
  )
  const settled = settlementsIn(scope)
  const settledOn = Map.groupBy(settled, scope.dayOf)
  const [platform = null, another] = new Set(entries.map(({ platformName }) => platformName))
  return {
    concepto: concept.name,
    jurisdiccion: (jurisdiccion && entries[0]?.province) || null,
    plataforma: another ? null : platform,
    dias: groupedBy(entries, ({ day }) => day).map(([fecha, own]) => ({
      fecha,
      ...dayFigures(own, settledOn.get(fecha) ?? []),
    })),
    total: dayFigures(entries, settled),
  }
}
