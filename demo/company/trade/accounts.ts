// The bank accounts by id, as invoices and payments refer to them. Numbers, balances and movements are in `../money/`.

/** `silentDays`: how many days ago the bank stopped reporting. `macro` is disconnected, so no payment uses it. */
export const ACCOUNTS = {
  galicia: { platform: 'Galicia', company: 'insumos', currency: 'ARS', silentDays: 0 },
  'galicia-usd': { platform: 'Galicia', company: 'insumos', currency: 'USD', silentDays: 0 },
  bbva: { platform: 'BBVA', company: 'insumos', currency: 'ARS', silentDays: 0 },
  santander: { platform: 'Santander', company: 'insumos', currency: 'ARS', silentDays: 9 },
  nacion: { platform: 'Nacion', company: 'logistica', currency: 'ARS', silentDays: 0 },
  macro: { platform: 'Macro', company: 'logistica', currency: 'ARS', silentDays: Number.POSITIVE_INFINITY },
} as const

export type AccountId = keyof typeof ACCOUNTS

/** Returns the default account for a record's money, or null if its company has no account in that currency. */
export function defaultAccountFor({ company, currency }: { company: string; currency: string }): AccountId | null {
  const ids = Object.keys(ACCOUNTS) as AccountId[]
  return ids.find((id) => ACCOUNTS[id].company === company && ACCOUNTS[id].currency === currency) ?? null
}
