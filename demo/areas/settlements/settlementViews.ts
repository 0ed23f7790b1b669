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
import { seesCosts } from '../cardSales/figures.ts'
import { saleSummary } from '../cardSales/saleViews.ts'
import {
  closingDifference,
  createVisibleStatusLookup,
  salesDifference,
  settlementsOf,
  settlementTotals,
} from './figures.ts'

export function settlementRow(scope: Scope, settlement: Settlement, status: BankCreditStatus | null): SettlementRow {
  const { processor, store, card, account } = settlement.terminal
  const {
    liquidaciones: _count,
    bruto_liquidado: bruto,
    neto_liquidado: neto,
    ...deducted
  } = settlementTotals(scope, [settlement])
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
    diferencia_cierre: centsToUnits(closingDifference(settlement) || null),
    diferencia_ventas: centsToUnits(salesDifference(settlement) || null),
    estado_banco: status,
    fecha_acreditacion: status === 'conciliada' ? settlement.bankedOn : null,
  }
}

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
  const one = settlementsOf(scope).find(({ id }) => id === ext_id)
  if (!one || one.terminal.processor.platform !== platform || !scope.matches(one)) {
    return rejectRequest(404, 'No encontramos esa liquidación.')
  }
  const status = createVisibleStatusLookup(scope)(one)
  const credit = status === 'conciliada' ? movementOf(companyOf(scope.session.organization, scope.demo), one) : null
  return {
    ...settlementRow(scope, one, status),
    puede_ver_impuestos: seesCosts(scope),
    conceptos: seesCosts(scope) ? one.deductions.map(conceptView) : [],
    acreditacion: credit && {
      fecha: credit.date,
      plataforma: credit.account.bank,
      importe: centsToUnits(credit.cents),
      descripcion: credit.description,
    },
    ventas: one.sales.map((sale) => ({ ...saleSummary(sale), comercio: sale.terminal.store.name })),
    ventas_bruto: one.sales.length ? centsToUnits(sumGrossCents(one.sales)) : null,
  }
}
