/*
 * Builds the tax workspace and the daily detail of one concept from the entries and settlements of
 * a scope. The entries supply the deducted amounts, and the settlements supply the gross for the
 * percentages. The workspace groups entries by concept and by month, and settlements by store and
 * by card. The daily view keeps the entries of one concept and groups them by day. Both use
 * taxFigures, so a row and its days choose their rates by the same rule.
 */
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
import { groupAndSortByKey } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { periodOfLastMonths } from '../../routes/periods.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { taxAlerts } from './alerts.ts'
import {
  deductionsOf,
  percentOfWhole,
  provinceCode,
  settlementsInPeriod,
  sumAmounts,
  sumSettledGross,
  type TaxEntry,
  taxEntriesInPeriod,
  taxFigures,
} from './entries.ts'

const TREND_MONTHS = 12

const sumTaxesByKind = (entries: TaxEntry[]) => ({
  retenciones_percepciones: sumAmounts(entries, 'retenciones', 'percepciones'),
  iva_credito: sumAmounts(entries, 'iva'),
  comisiones_financiero: sumAmounts(entries, 'comisiones'),
})

/**
 * The total covers every category, also otros, which has no field here. It can therefore be higher
 * than the other three fields together.
 */
const taxTotals = (entries: TaxEntry[]) => ({ ...sumTaxesByKind(entries), total_descontado: sumAmounts(entries) })

/**
 * All percentages are measured against the settled gross, even when bank charges are part of the
 * amount: with a gross of 1000, deductions of 50 and bank charges of 10, the total of 60 is
 * compared with 1000. The earlier period is collected again with the same function, and only if
 * the scope has one.
 */
function taxesSummary(scope: Scope, entries: TaxEntry[], settled: Settlement[]): TaxesSummary {
  const from = (wanted: TaxOrigin) => entries.filter(({ origin }) => origin === wanted)
  const [gross, deducted] = [sumSettledGross(settled), taxTotals(entries)]
  return {
    ...deducted,
    pct_bruto: percentOfWhole(deducted.total_descontado, gross),
    retenciones_percepciones_pct: percentOfWhole(deducted.retenciones_percepciones, gross),
    iva_credito_pct: percentOfWhole(deducted.iva_credito, gross),
    comisiones_financiero_pct: percentOfWhole(deducted.comisiones_financiero, gross),
    bruto_liquidado: gross,
    liquidaciones: settled.length,
    por_origen: { liquidaciones: sumAmounts(from('liquidaciones')), bancos: sumAmounts(from('bancos')) },
    anterior: scope.previous && taxTotals(taxEntriesInPeriod(scope.withPeriod(scope.previous))),
  }
}

/**
 * The entries must be a group that is not empty and shares origin, platform, code and province,
 * because the first one describes them all. The gross is that of the whole platform, including
 * settlements without this concept.
 */
function conceptRow(entries: TaxEntry[], settledByPlatform: Map<string, Settlement[]>): TaxConceptRow {
  const first = entries[0] as TaxEntry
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
    ...taxFigures(entries, settledByPlatform.get(first.platform) ?? []),
  }
}

/**
 * Starts from settlements and not from entries, so bank charges are missing in these breakdowns:
 * they belong to no terminal. toGroup supplies both the key for grouping and the fields that label
 * the row.
 */
const groupTaxesByTerminal = (scope: Scope, settled: Settlement[], toGroup: (terminal: Terminal) => NamedGroup) =>
  groupAndSortByKey(settled, ({ terminal }) => toGroup(terminal).clave).map(([, own]): TaxBreakdownRow => {
    // Deriving the entries from the group's own settlements keeps the total and the gross on the
    // same set, which the rate below depends on.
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
      alicuota_efectiva: percentOfWhole(total, gross),
      liquidaciones: own.length,
    }
  })

export function taxesWorkspace(scope: Scope): TaxesWorkspaceData {
  const [entries, settled] = [taxEntriesInPeriod(scope), settlementsInPeriod(scope)]
  // Must be known before the trend is collected, because the trend ends at periodo.hasta.
  const periodo = scope.periodToShow(entries.map(({ day }) => ({ date: day })))
  const settledByPlatform = Map.groupBy(settled, ({ terminal }) => terminal.processor.platform)
  // In the joined key a null province becomes an empty text, so entries without a province form a
  // group of their own, apart from those of the same concept that have one.
  const concepts = groupAndSortByKey(entries, ({ origin, platform, code, province }) =>
    [origin, platform, code, province].join(),
  )
  // The trend needs its own entries, because it reaches further back than the period shown. Its
  // rows come from the groups found, so a month without entries has no row.
  const year = taxEntriesInPeriod(scope.withPeriod(periodOfLastMonths(periodo.hasta, TREND_MONTHS)))
  return {
    periodo,
    resumen: taxesSummary(scope, entries, settled),
    bruto_por_plataforma: Object.fromEntries(
      [...settledByPlatform].map(([platform, own]) => [platform, sumSettledGross(own) ?? 0]),
    ),
    filas: concepts.map(([, own]) => conceptRow(own, settledByPlatform)),
    por_sucursal: groupTaxesByTerminal(scope, settled, ({ store }) => ({ clave: store.id, nombre: store.name })),
    por_tarjeta: groupTaxesByTerminal(scope, settled, ({ card }) => ({ clave: card, nombre: card })),
    evolucion: groupAndSortByKey(year, ({ day }) => monthOf(day)).map(([mes, own]) => ({
      mes,
      ...sumTaxesByKind(own),
      otros: sumAmounts(own, 'otros'),
      total: sumAmounts(own),
    })),
    alertas: taxAlerts(scope, entries),
  }
}

function taxFiguresOfDay(entries: TaxEntry[], settled: Settlement[]): TaxDayFigures {
  const { liquidaciones, base, alicuota_efectiva: alicuota, alicuota_fuente, importe } = taxFigures(entries, settled)
  return { liquidaciones, base, alicuota, alicuota_fuente, importe }
}

/**
 * Returns the daily figures of the tax or fee `concepto`. With `jurisdiccion`, includes only that province; with
 * `__none__`, only entries without a province.
 */
export function dailyTaxFigures(scope: Scope): TaxDailyRecord {
  const { concepto, jurisdiccion } = scope.filters
  // Object.entries lists own keys only, so an inherited name such as constructor is answered with
  // 404. A direct lookup by key would find it.
  const [, concept] =
    Object.entries({ ...DEDUCTIONS, ...CHARGES }).find(([code]) => code === concepto) ??
    rejectRequest(404, 'Ese concepto no existe.')
  // Compares with the same code that conceptRow puts into jurisdiccion_codigo, so the client can
  // send that value back. A missing or empty jurisdiccion accepts every province.
  const entries = taxEntriesInPeriod(scope).filter(
    (entry) => entry.code === concepto && (!jurisdiccion || jurisdiccion === (provinceCode(entry) ?? '__none__')),
  )
  const settled = settlementsInPeriod(scope)
  // Holds all settlements of a day, also those without this concept. If two settlements of 500
  // share a day and one has a deduction of 10, the rate over the gross compares 10 with 1000.
  const settledOn = Map.groupBy(settled, scope.dayOf)
  // Reading two names is enough: as soon as there is a second one, no single platform can be named
  // and the field is null.
  const [platform = null, another] = new Set(entries.map(({ platformName }) => platformName))
  return {
    concepto: concept.name,
    jurisdiccion: (jurisdiccion && entries[0]?.province) || null,
    plataforma: another ? null : platform,
    dias: groupAndSortByKey(entries, ({ day }) => day).map(([fecha, own]) => ({
      fecha,
      ...taxFiguresOfDay(own, settledOn.get(fecha) ?? []),
    })),
    total: taxFiguresOfDay(entries, settled),
  }
}
