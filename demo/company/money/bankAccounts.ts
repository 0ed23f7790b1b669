import { addDays } from '#locale/calendar.ts'
import type { Company } from '../company.ts'
import { randomCbu } from '../identifiers.ts'
import { createRandomGenerator, type Random } from '../random.ts'
import { ACCOUNTS, type AccountId } from '../trade/accounts.ts'
import type { BankAccount } from './records.ts'

/**
 * `minimumBalance`: the lowest balance of each month, in pesos or dollars. The rest of the money is in the investment
 * fund.
 */
const BANK_DETAILS: Record<AccountId, { bank: string; code: string; number: string; minimumBalance: number }> = {
  galicia: { bank: 'Banco Galicia', code: '007', number: '4021-7', minimumBalance: 24_000_000 },
  'galicia-usd': { bank: 'Banco Galicia', code: '007', number: '4021-9', minimumBalance: 6000 },
  bbva: { bank: 'BBVA', code: '017', number: '30877-2', minimumBalance: 5_000_000 },
  santander: { bank: 'Banco Santander', code: '072', number: '15264-0', minimumBalance: 3_000_000 },
  nacion: { bank: 'Banco Nación', code: '011', number: '1180-3', minimumBalance: 6_000_000 },
  macro: { bank: 'Banco Macro', code: '285', number: '9412-6', minimumBalance: 0 },
}

export const minimumBalanceCents = ({ size }: Company, id: AccountId) =>
  Math.round(BANK_DETAILS[id].minimumBalance * size) * 100

export function seedAccounts(company: Company, random: Random): BankAccount[] {
  const owners = new Set(company.trade.stores.map((store) => store.company))
  const ids = (Object.keys(ACCOUNTS) as AccountId[]).filter((id) => owners.has(ACCOUNTS[id].company))
  const { id: owner, size } = company.organization
  const numbers = createRandomGenerator(`${owner} accounts`)
  return ids.map((id) => {
    const { silentDays, ...ownFields } = ACCOUNTS[id]
    const { bank, code, ...known } = BANK_DETAILS[id]
    const number = size ? `${numbers.between(1000, 39_999)}-${numbers.between(0, 9)}` : known.number
    const reports = Number.isFinite(silentDays)
    return {
      ...ownFields,
      id,
      bank,
      number,
      name: `${ownFields.currency === 'USD' ? 'Cuenta en dólares' : 'Cuenta corriente'} ${number}`,
      group: ownFields.currency === 'USD' ? 'Reservas' : 'Operativas',
      cbu: reports ? randomCbu(random, code) : null,
      alias: reports ? `${ownFields.company}.${id.replace('-', '.')}`.toUpperCase() : null,
      openingCents: reports ? minimumBalanceCents(company, id) + random.between(1000, 99_999) : null,
      reportedUntil: reports ? addDays(company.seededOn, -silentDays) : null,
    }
  })
}

export const hasBankReported = ({ reportedUntil }: BankAccount, day: string) => !!reportedUntil && day <= reportedUntil
