export type BankAccount = {
  id: string
  bank: string
  name: string
  company: string
  currency: 'ARS' | 'USD'
  /** Two years ago, where the papers begin. */
  openingCents: number
}

export const BANK_ACCOUNTS: BankAccount[] = [
  {
    id: 'galicia',
    bank: 'Galicia',
    name: 'Cuenta corriente 4021-7',
    company: 'insumos',
    currency: 'ARS',
    openingCents: 4_250_000_000,
  },
  {
    id: 'galicia-usd',
    bank: 'Galicia',
    name: 'Cuenta en dólares 4021-9',
    company: 'insumos',
    currency: 'USD',
    openingCents: 1_200_000,
  },
  {
    id: 'nacion',
    bank: 'Nacion',
    name: 'Cuenta corriente 1180-3',
    company: 'logistica',
    currency: 'ARS',
    openingCents: 860_000_000,
  },
]

/** Who settles the shops' card and wallet sales, with the fee that each keeps. */
export const CARD_PROCESSORS = [
  { name: 'Mercado Pago', feeBp: 494 },
  { name: 'Payway', feeBp: 431 },
  { name: 'Naranja X', feeBp: 580 },
  { name: 'GetNet', feeBp: 450 },
]

export const STORES = ['Quilmes', 'Avellaneda', 'Mayorista', 'Tienda online', 'Lanús']
