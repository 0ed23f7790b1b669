/*
 * Builds the table row of a settlement and the full detail of a single one, which extends that
 * same row. The bank status is worked out by the caller and passed to `settlementRow`; it is null
 * for users who may not see bank data, and the credit date and bank movement then stay null too.
 * Figures on deductions depend on `maySeeCosts` in the same way.
 */
import type {
  BankCreditStatus,
  SettlementConcept,
  SettlementDetailRecord,
  SettlementRow,
} from '#core/api/settlementRecords.ts'
import { companyOf } from '../../company/company.ts'
import { movementOf, sumGrossCents } from '../../company/money/calculations.ts'
import { DEDUCTIONS } from '../../company/money/concepts.ts'
import type { Deduction, Settlement } from '../../company/money/records.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { maySeeCosts } from '../cardSales/figures.ts'
import { saleSummary } from '../cardSales/saleViews.ts'
import {
  createVisibleStatusLookup,
  differenceFromSales,
  settlementsOf,
  settlementTotals,
  unexplainedDifference,
} from './figures.ts'

export function settlementRow(scope: Scope, settlement: Settlement, status: BankCreditStatus | null): SettlementRow {
  const { processor, store, card, account } = settlement.terminal
  // Totals of a list of one give the row the same rules as the sums, so the deducted figures are
  // null for users who may not see costs. `_count` is named only to keep it out of `deducted`.
  const {
    liquidaciones: _count,
    bruto_liquidado: bruto,
    neto_liquidado: neto,
    ...deducted
  } = settlementTotals(scope, [settlement])
  // A difference of 0 becomes null, so only settlements that do not add up show one.
  return {
    platform: processor.platform,
    ext_id: settlement.id,
    plataforma_nombre: processor.name,
    comprobante: settlement.number,
    fecha: settlement.payday,
    fecha_presentacion: settlement.presented,
    banco: account.bank,
    comercio: store.name,
    tarjeta: card,
    ventas_cantidad: settlement.sales.length,
    bruto,
    neto,
    ...deducted,
    diferencia_cierre: centsToUnits(unexplainedDifference(settlement) || null),
    diferencia_ventas: centsToUnits(differenceFromSales(settlement) || null),
    estado_banco: status,
    fecha_acreditacion: status === 'conciliada' ? settlement.bankedOn : null,
  }
}

/**
 * Basis points become a percentage: 2100 gives 21. The `&&` keeps a missing rate as it is instead
 * of turning it into 0.
 */
const conceptView = ({ code, category, province, baseCents, rateBp, cents }: Deduction): SettlementConcept => ({
  concepto: DEDUCTIONS[code].name,
  concepto_codigo: code,
  categoria: category,
  jurisdiccion: province,
  base: centsToUnits(baseCents),
  alicuota: rateBp && rateBp / 100,
  importe: centsToUnits(cents),
})

/** Returns the settlement with this `platform` and `ext_id`, whatever its date. */
export function settlementDetail(scope: Scope): SettlementDetailRecord {
  const { platform, ext_id } = scope.filters
  const settlement = settlementsOf(scope).find(({ id }) => id === ext_id)
  // A settlement outside the user's scope gets the same 404 as one that does not exist, so the
  // answer does not reveal it.
  if (!settlement || settlement.terminal.processor.platform !== platform || !scope.matches(settlement)) {
    return rejectRequest(404, 'No encontramos esa liquidación.')
  }
  const status = createVisibleStatusLookup(scope)(settlement)
  // The movement is looked up only for a reconciled settlement.
  const credit =
    status === 'conciliada' ? movementOf(companyOf(scope.session.organization, scope.demo), settlement) : null
  // `conceptos` is empty both when there are no deductions and when the user may not see them;
  // `puede_ver_impuestos` tells the two apart. Without sales, their gross amount is null, not 0.
  return {
    ...settlementRow(scope, settlement, status),
    puede_ver_impuestos: maySeeCosts(scope),
    conceptos: maySeeCosts(scope) ? settlement.deductions.map(conceptView) : [],
    acreditacion: credit && {
      fecha: credit.date,
      plataforma: credit.account.bank,
      importe: centsToUnits(credit.cents),
      descripcion: credit.description,
    },
    ventas: settlement.sales.map((sale) => ({ ...saleSummary(sale), comercio: sale.terminal.store.name })),
    ventas_bruto: settlement.sales.length ? centsToUnits(sumGrossCents(settlement.sales)) : null,
  }
}
