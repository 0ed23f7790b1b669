import type { Random } from '../random.ts'
import type { AccountId } from '../trade/accounts.ts'
import type { Store } from '../trade/records.ts'
import type { BankAccount, Processor, Terminal } from './records.ts'

export const PROCESSORS = {
  Payway: { platform: 'PrismaStandard', name: 'Payway', matchedWithBank: true },
  MercadoPago: { platform: 'MercadoPago', name: 'Mercado Pago', matchedWithBank: true },
  GetNet: { platform: 'GetNet', name: 'GetNet', matchedWithBank: true },
  Naranja: { platform: 'Naranja', name: 'Naranja X', matchedWithBank: false },
} satisfies Record<string, Processor>

type TerminalRow = [
  Processor,
  store: string,
  card: string,
  AccountId,
  feeBp: number,
  termDays: number,
  salesADay: number,
]

const TERMINALS: Record<string, TerminalRow> = {
  'ter-1': [PROCESSORS.Payway, 'quilmes', 'Visa', 'galicia', 180, 8, 8],
  'ter-2': [PROCESSORS.Payway, 'quilmes', 'Visa Débito', 'galicia', 80, 1, 6],
  'ter-3': [PROCESSORS.Payway, 'avellaneda', 'Mastercard', 'bbva', 180, 8, 5],
  'ter-4': [PROCESSORS.GetNet, 'avellaneda', 'Mastercard Débito', 'santander', 100, 1, 4],
  'ter-5': [PROCESSORS.GetNet, 'mayorista', 'American Express', 'santander', 240, 10, 3],
  'ter-6': [PROCESSORS.MercadoPago, 'online', 'Visa', 'galicia', 339, 12, 7.5],
  'ter-7': [PROCESSORS.Naranja, 'quilmes', 'Naranja', 'bbva', 270, 18, 2.5],
  'ter-8': [PROCESSORS.MercadoPago, 'lanus', 'Visa Débito', 'nacion', 135, 2, 4],
}

export const dailySalesOf = ({ id }: Terminal) => TERMINALS[id]?.[6] ?? 0
export const isForDebitCards = ({ card }: Terminal) => card.endsWith('Débito')

export function seedTerminals(stores: Store[], accounts: BankAccount[], random: Random): Terminal[] {
  return Object.entries(TERMINALS).flatMap(([id, [processor, storeId, card, accountId, feeBp, termDays]]) => {
    const store = stores.find((each) => each.id === storeId)
    const account = accounts.find((each) => each.id === accountId)
    if (!store || !account) return []
    const number = String(random.between(10_000_000, 79_999_999))
    const labels = { name: `${store.name} · ${card}`, group: store.group }
    return { id, company: store.company, number, ...labels, processor, store, card, account, feeBp, termDays }
  })
}
