// The bank accounts as papers know them: by id. Their numbers, balances and movements belong to the money block.

/** `silentDays`: for how long the bank has reported nothing. No paper goes through the disconnected `macro`. */
export const ACCOUNTS = {
  galicia: { platform: 'Galicia', company: 'insumos', currency: 'ARS', silentDays: 0 },
  'galicia-usd': { platform: 'Galicia', company: 'insumos', currency: 'USD', silentDays: 0 },
  bbva: { platform: 'BBVA', company: 'insumos', currency: 'ARS', silentDays: 0 },
  santander: { platform: 'Santander', company: 'insumos', currency: 'ARS', silentDays: 9 },
  nacion: { platform: 'Nacion', company: 'logistica', currency: 'ARS', silentDays: 0 },
  macro: { platform: 'Macro', company: 'logistica', currency: 'ARS', silentDays: Number.POSITIVE_INFINITY },
} as const

export type AccountId = keyof typeof ACCOUNTS

/** Where a paper's money goes when nobody says otherwise; null when its company has no account in that currency. */
export function usualAccount({ company, currency }: { company: string; currency: string }): AccountId | null {
  const ids = Object.keys(ACCOUNTS) as AccountId[]
  return ids.find((id) => ACCOUNTS[id].company === company && ACCOUNTS[id].currency === currency) ?? null
}
