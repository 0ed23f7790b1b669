import { addDays } from '#locale/calendar.ts'
import { randomTaxId } from '../../identifiers.ts'
import { priceLevel } from '../../scale.ts'
import { sumOf } from '../../sums.ts'
import type { Bill, BillLine, Provider } from '../transactions.ts'
import { formatVoucherNumber } from '../vouchers.ts'
import { type Seed, sortAndNumber } from './seed.ts'

const PROVIDERS = {
  Edesur: ['Edesur', 'servicio_publico', 'Energía eléctrica'],
  Edenor: ['Edenor', 'servicio_publico', 'Energía eléctrica'],
  Metrogas: ['Metrogas', 'servicio_publico', 'Consumo de gas'],
  AySA: ['AySA', 'servicio_publico', 'Agua y cloacas'],
  Telecom: ['Telecom', 'servicio_publico', 'Internet y telefonía fija'],
  Movistar: ['Movistar', 'servicio_publico', 'Líneas móviles'],
  Alquiler: ['Inmobiliaria Barracas', 'alquiler', 'Alquiler del mes'],
  Fletes: ['Transportes El Chasqui', 'flete', 'Repartos del mes'],
  Software: ['Nube Austral Software', 'software', 'Licencias de la tienda online'],
} as const
type ProviderId = keyof typeof PROVIDERS

/** The monthly bills: provider, store, day of the month, and pesos before taxes (dollars for the software). */
const MONTHLY: Array<[ProviderId, string | null, number, number]> = [
  ['Alquiler', 'mayorista', 1, 2_700_000],
  ['Alquiler', 'lanus', 1, 520_000],
  ['Software', 'online', 2, 290],
  ['Edesur', 'quilmes', 4, 310_000],
  ['Edesur', 'avellaneda', 7, 240_000],
  ['Telecom', null, 9, 135_000],
  ['Edenor', 'mayorista', 12, 380_000],
  ['Metrogas', 'quilmes', 15, 68_000],
  ['Edesur', 'lanus', 18, 150_000],
  ['AySA', 'mayorista', 21, 74_000],
  ['Movistar', null, 24, 112_000],
  ['Fletes', null, 27, 1_550_000],
]
const DAYS_TO_PAY = 12

function createBillLines(id: ProviderId, netCents: number): BillLine[] {
  const [, kind, description] = PROVIDERS[id]
  const createTaxLine = (name: string, family: BillLine['family'], rateBp: number): BillLine => ({
    description: name,
    family,
    rateBp,
    cents: Math.round((netCents * rateBp) / 10_000),
  })
  const taxes =
    kind === 'servicio_publico'
      ? [
          createTaxLine('IVA', 'iva', 2700),
          createTaxLine('Percepción de Ingresos Brutos', 'iibb', 300),
          createTaxLine('Contribución municipal', 'tasa', 640),
        ]
      : [createTaxLine('IVA', 'iva', 2100)]
  return [{ description, family: 'cargo', rateBp: null, cents: netCents }, ...taxes]
}

export function seedBills(seed: Seed) {
  const { trade, random, size, day, workday } = seed
  const providers = new Map<string, Provider>(
    Object.entries(PROVIDERS).map(([id, [name]]) => [id, { id, name, taxId: randomTaxId(random) }]),
  )

  function addBill(daysAgo: number, id: ProviderId, storeId: string | null, amount: number, rest?: Partial<Bill>) {
    const store = trade.stores.find((candidate) => candidate.id === storeId) ?? null
    if (storeId && !store) return undefined
    const kind = PROVIDERS[id][1]
    const use = kind === 'servicio_publico' || kind === 'flete' ? random.between(8500, 11_500) / 10_000 : 1
    const lines = createBillLines(
      id,
      Math.round(amount * size * use * (kind === 'software' ? 1 : priceLevel(daysAgo))) * 100,
    )
    const bill: Bill = {
      kind: 'bill',
      id: '',
      company: store?.company ?? 'insumos',
      currency: kind === 'software' ? 'USD' : 'ARS',
      date: day(daysAgo),
      provider: providers.get(id) as Provider,
      class: kind,
      number: formatVoucherNumber({
        pointOfSale: id.length,
        number: 900_000 - daysAgo * 1100 + random.between(0, 999),
      }),
      clientNumber: kind === 'servicio_publico' ? `${id.charCodeAt(3)}4${store?.number ?? '100'}7` : null,
      store,
      period: kind === 'servicio_publico' ? { from: addDays(day(daysAgo), -32), to: addDays(day(daysAgo), -3) } : null,
      due: day(workday(daysAgo - DAYS_TO_PAY)),
      lines,
      totalCents: sumOf(lines, ({ cents }) => cents),
      markedAsPaid: false,
      account: null,
      bankedOn: null,
      ...rest,
    }
    trade.bills.push(bill)
    return bill
  }

  const byDayOfMonth = Map.groupBy(MONTHLY, ([, , dayOfMonth]) => dayOfMonth)
  for (const daysAgo of seed.history) {
    for (const [id, storeId, , amount] of byDayOfMonth.get(seed.dayOfMonth(daysAgo)) ?? []) {
      const bill = addBill(daysAgo, id, storeId, amount)
      const paid = workday(daysAgo - DAYS_TO_PAY)
      if (bill && paid > 0)
        Object.assign(bill, seed.transfer(bill, paid, [bill.class === 'servicio_publico' ? 'bbva' : 'galicia']))
    }
  }
  addBill(31, 'AySA', 'quilmes', 52_000, { due: day(19) })
  addBill(17, 'Fletes', 'online', 240_000, { due: day(5) })
  addBill(20, 'Software', null, 45, { due: day(8) })
  addBill(12, 'Metrogas', 'avellaneda', 41_000, { due: day(0) })
  addBill(8, 'Telecom', 'avellaneda', 48_000, { due: day(-4) })
  addBill(2, 'AySA', 'avellaneda', 46_000, { due: day(-18) })
  addBill(26, 'Fletes', 'quilmes', 85_000, { markedAsPaid: true })
  addBill(6, 'Fletes', null, 120_000, { due: null })
  addBill(3, 'Movistar', 'online', 0, { lines: [], totalCents: null })
  sortAndNumber(trade.bills, 'gasto')
}
