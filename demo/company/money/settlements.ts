import { addDays, daysBetween, monthOf } from '#locale/calendar.ts'
import { nearestWorkingDay } from '../calendar.ts'
import type { Random } from '../random.ts'
import { sumOf } from '../sums.ts'
import { hasBankReported } from './bankAccounts.ts'
import { GRACE_DAYS, sumDeductedCents } from './calculations.ts'
import type { TerminalDay } from './cardSales.ts'
import { applyRate, DEDUCTIONS, type DeductionCode, VAT_BP } from './concepts.ts'
import type { CardSale, Deduction, Settlement, Terminal } from './records.ts'
import { isForDebitCards } from './terminals.ts'

const TURNOVER_TAX_BP: Record<string, number> = {
  'Buenos Aires': 180,
  CABA: 200,
  Córdoba: 250,
  'Santa Fe': 220,
  Mendoza: 150,
  'Entre Ríos': 200,
  Tucumán: 280,
  Neuquén: 150,
}
const OVERCHARGE_BP = 60

const createFixedDeduction = (code: DeductionCode, cents: number): Deduction => ({
  code,
  category: DEDUCTIONS[code].category,
  province: null,
  baseCents: null,
  rateBp: null,
  cents,
})

function createDeductionAtRate(
  code: DeductionCode,
  baseCents: number,
  rateBp: number,
  province: string | null = null,
): Deduction {
  return { code, category: DEDUCTIONS[code].category, province, baseCents, rateBp, cents: applyRate(baseCents, rateBp) }
}

/** Returns the province for the turnover tax. For the web shop it depends on the buyers, so it is chosen at random. */
const chooseTaxProvince = ({ store }: Terminal, random: Random) =>
  store.id === 'online' ? random.pickFavoringFirst(Object.keys(TURNOVER_TAX_BP)) : store.province

/** Calculates the deductions and the net amount of a settlement from its gross amount and its sales. */
function calculateDeductions(settlement: Settlement, feeBp: number, random: Random) {
  const { terminal, grossCents, sales } = settlement
  const fee = createDeductionAtRate('arancel', grossCents, feeBp)
  const financing = sumOf(sales, (sale) => sale.financingCents)
  const financingVat = sumOf(sales, (sale) => sale.financingVatCents)
  const campaigns = sumOf(sales, (sale) => sale.campaignCents ?? 0)
  const province = chooseTaxProvince(terminal, random)
  settlement.deductions = [
    fee,
    createFixedDeduction('costo_financiero', financing),
    createFixedDeduction('cargo_campana', campaigns),
    createDeductionAtRate('iva_arancel', fee.cents, VAT_BP),
    { ...createDeductionAtRate('iva_costo_financiero', financing, VAT_BP), cents: financingVat },
    createDeductionAtRate('percepcion_iva', fee.cents + financing, 300),
    createDeductionAtRate('retencion_iibb', grossCents, TURNOVER_TAX_BP[province] ?? 200, province),
    createDeductionAtRate('retencion_ganancias', grossCents - fee.cents, isForDebitCards(terminal) ? 0 : 50),
  ].filter(({ cents }) => cents > 0)
  settlement.netCents = grossCents - sumDeductedCents(settlement)
}

/**
 * Whether the payout appears among the company's bank movements: the bank has reported that day, and the company
 * compares the processor's payouts with the bank.
 */
export const appearsInBankMovements = ({ terminal }: Settlement, day: string) =>
  terminal.processor.matchedWithBank && hasBankReported(terminal.account, day)

function makeSomeSettlementsUnusual(month: Settlement[], random: Random) {
  // Choose among the settlements that the bank has credited. If a new month has only a few of them, choose among all.
  const credited = month.filter(({ bankedOn }) => bankedOn)
  const pool = credited.length > 8 ? credited : [...month]
  const changeRandomSettlement = (how: (settlement: Settlement) => void) => {
    const [chosen] = pool.splice(random.between(0, pool.length - 1), 1)
    if (chosen) how(chosen)
  }
  const overcharge = (chosen: Settlement) => calculateDeductions(chosen, chosen.terminal.feeBp + OVERCHARGE_BP, random)
  const delay = (chosen: Settlement) => {
    const day = nearestWorkingDay(addDays(chosen.payday, GRACE_DAYS + random.between(1, 5)))
    chosen.bankedOn = appearsInBankMovements(chosen, day) ? day : null
  }
  changeRandomSettlement((chosen) => {
    chosen.netCents =
      chosen.grossCents - sumDeductedCents(chosen) - applyRate(chosen.grossCents, random.between(40, 190))
  })
  changeRandomSettlement((chosen) => {
    chosen.grossCents -= Math.round(chosen.grossCents / random.between(8000, 20_000)) * 1000
    calculateDeductions(chosen, chosen.terminal.feeBp, random)
  })
  changeRandomSettlement((chosen) => Object.assign(chosen, { netCents: null }))
  changeRandomSettlement((chosen) => Object.assign(chosen, { bankedOn: null }))
  for (const how of [overcharge, overcharge, overcharge, delay, delay]) changeRandomSettlement(how)
}

export function seedSettlements(
  batches: Array<{ day: TerminalDay; sales: CardSale[] }>,
  today: string,
  random: Random,
) {
  const settlements = batches.map(({ day: { terminal, presented, payday }, sales }, index) => {
    const settlement: Settlement = {
      kind: 'settlement',
      id: `liq-${index + 1}`,
      company: terminal.company,
      currency: 'ARS',
      date: payday,
      terminal,
      number: String(480_001 + index),
      presented,
      payday,
      grossCents: sumOf(sales, (sale) => sale.grossCents),
      deductions: [],
      netCents: null,
      sales,
      bankedOn: null,
    }
    for (const sale of sales) sale.settlement = settlement
    calculateDeductions(settlement, terminal.feeBp, random)
    if (appearsInBankMovements(settlement, payday)) settlement.bankedOn = payday
    return settlement
  })
  for (const month of Map.groupBy(settlements, ({ payday }) => monthOf(payday)).values())
    makeSomeSettlementsUnusual(month, random)

  // Leave one recent payout expected and one late, whatever today's date is.
  for (const age of [0, GRACE_DAYS + 1]) {
    const credited = settlements.filter(({ bankedOn, company }) => bankedOn && company === 'insumos').slice(-120)
    const [latest] = credited
      .filter(({ payday }) => daysBetween(payday, today) >= age)
      .sort((a, b) => b.payday.localeCompare(a.payday))
    if (latest) latest.bankedOn = null
  }
  return settlements
}
