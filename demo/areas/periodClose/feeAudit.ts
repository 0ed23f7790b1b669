import type { AcquirerContract, FeeSlaItem, FeeSlaReport, PaymentMedium } from '#core/api/periodCloseRecords.ts'
import { addDays, daysBetween } from '#locale/calendar.ts'
import { isWorkingDay } from '../../company/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { payoutCents } from '../../company/money/calculations.ts'
import { applyRate } from '../../company/money/concepts.ts'
import type { Settlement } from '../../company/money/records.ts'
import { isForDebitCards } from '../../company/money/terminals.ts'
import { sumOf } from '../../company/sums.ts'
import { type Scope, scopeOf } from '../../routes/scopeOf.ts'
import { contractsOf, findContract } from './contracts.ts'

function mediumOf({ terminal, sales }: Settlement): PaymentMedium {
  if (isForDebitCards(terminal)) return 'debito'
  return sales.some(({ installments }) => (installments ?? 0) > 1) ? 'credito_cuotas' : 'credito_1'
}

const workingDaysBetween = (from: string, to: string) =>
  Array.from({ length: daysBetween(from, to) }, (_, passed) => addDays(from, passed + 1)).filter(isWorkingDay).length

/** Compares the fee with the contract. Includes the fee's VAT, unless the contract has no VAT. */
function compareFee({ grossCents, deductions }: Settlement, contract?: AcquirerContract) {
  const charged = (code: string) => sumOf(deductions, (deduction) => (deduction.code === code ? deduction.cents : 0))
  const real = charged('arancel') + (contract?.ivaSobreArancelBp === 0 ? 0 : charged('iva_arancel'))
  const agreed = contract && applyRate(Math.max(0, grossCents), contract.arancelBp)
  const due = contract && agreed !== undefined ? agreed + applyRate(agreed, contract.ivaSobreArancelBp) : null
  const rateOf = (cents: number | null) =>
    cents === null || grossCents <= 0 ? null : Math.round((cents * 10_000) / grossCents)
  return {
    comisionRealCentavos: real,
    tasaRealBp: rateOf(real),
    comisionEsperadaCentavos: due,
    tasaContractualBp: rateOf(due),
    desvioComisionCentavos: due === null ? null : real - due,
    sobrecargo: due !== null && real - due > applyRate(Math.abs(grossCents), contract?.toleranciaBp ?? 0),
  }
}

/** Compares the time until the bank credited the payout with the time in the contract. */
function comparePayoutTime({ presented, bankedOn }: Settlement, contract?: AcquirerContract) {
  const days = bankedOn ? workingDaysBetween(presented, bankedOn) : null
  const late = days !== null && contract ? Math.max(0, days - contract.slaDiasHabiles) : 0
  return {
    diasHabilesReales: days,
    slaContractualDias: contract?.slaDiasHabiles ?? null,
    demorado: late > 0,
    diasDemora: late,
  }
}

function auditSettlement(settlement: Settlement, contracts: Map<string, AcquirerContract>): FeeSlaItem {
  const { id, terminal, presented, bankedOn, payday, grossCents } = settlement
  const medioPago = mediumOf(settlement)
  const contract = findContract(contracts, terminal.processor, medioPago)
  return {
    id,
    plataformaNombre: terminal.processor.name,
    medioPago,
    brutoCentavos: grossCents,
    fechaPresentacion: presented,
    fechaPago: bankedOn ?? payday,
    ...compareFee(settlement, contract),
    ...comparePayoutTime(settlement, contract),
  }
}

/** Lists the latest payouts first. */
export function feeAuditView(scope: Scope): FeeSlaReport {
  const { demo, session, filters, today } = scope
  const contracts = contractsOf(session.organization, demo)
  const anyPlatform = scopeOf(demo, session, { ...filters, plataforma: undefined })
  const paid = companyOf(session.organization, demo).money.settlements.filter(
    (settlement) => settlement.payday <= today && anyPlatform.matchesInPeriod(settlement),
  )
  const audits = paid
    .filter(scope.matchesInPeriod)
    .map((settlement) => ({ payout: payoutCents(settlement), item: auditSettlement(settlement, contracts) }))
  const items = audits.map(({ item }) => item).sort((a, b) => b.fechaPago.localeCompare(a.fechaPago))
  const overcharged = items.filter(({ sobrecargo }) => sobrecargo)
  const withContract = items.filter((item) => item.slaContractualDias !== null)
  const timed = withContract.filter((item) => item.diasHabilesReales !== null)
  const late = audits.filter(({ item }) => item.demorado)
  return {
    brutoTotalCentavos: sumOf(items, (item) => item.brutoCentavos),
    totalLiquidaciones: items.length,
    conContrato: withContract.length,
    // Add up only settlements with a contract, because the agreed fees include no others.
    comisionRealTotalCentavos: sumOf(withContract, (item) => item.comisionRealCentavos ?? 0),
    comisionEsperadaTotalCentavos: sumOf(items, (item) => item.comisionEsperadaCentavos ?? 0),
    sobrecargoTotalCentavos: sumOf(overcharged, (item) => item.desvioComisionCentavos ?? 0),
    cantidadSobrecargos: overcharged.length,
    cumplimientoSlaPct: timed.length ? 100 - (100 * late.length) / timed.length : null,
    cantidadDemoradas: late.length,
    capitalDemoradoCentavos: sumOf(late, ({ payout }) => payout),
    contratos: [...contracts.values()],
    porPlataforma: [...new Set(paid.map(({ terminal }) => terminal.processor))].map(({ platform, name }) => ({
      plataforma: platform,
      plataformaNombre: name,
    })),
    items,
  }
}
