import { useSearchParams } from 'react-router'
import { withChangedParameters } from '#base/withChangedParameters.ts'
import type { PortfolioData, PortfolioEntry } from '#core/api/portfolioRecords.ts'

/** The chosen account and currency. An empty text means all. */
export type AccountAndCurrency = { account: string; currency: string }

const PARAMETERS = { account: 'cuenta_inversiones', currency: 'moneda_inversiones' }

/**
 * Keeps the chosen account and currency in the URL, so that they survive a reload and apply to all portfolios of the
 * page. A preview ignores the URL and shows everything.
 */
export function useAccountAndCurrency(preview: boolean) {
  const [searchParams, setSearchParams] = useSearchParams()
  const readParameter = (name: string) => (preview ? '' : (searchParams.get(name) ?? ''))
  const choice: AccountAndCurrency = {
    account: readParameter(PARAMETERS.account),
    currency: readParameter(PARAMETERS.currency),
  }

  const choose = (what: keyof AccountAndCurrency, value: string) =>
    setSearchParams(withChangedParameters(searchParams, { [PARAMETERS[what]]: value }), { replace: true })
  return [choice, choose] as const
}

export const availableAccounts = (data: PortfolioData) =>
  data.cuentas_disponibles ?? Object.keys(data.por_cuenta ?? {}).sort()

export const availableCurrencies = (data: PortfolioData) =>
  data.monedas_disponibles ?? data.grupos.map(({ moneda }) => moneda)

export function filterGroups({ grupos, por_cuenta }: PortfolioData, { account, currency }: AccountAndCurrency) {
  // Use a `Map`. The account name comes from the URL, so it could also be the name of an inherited property, such as
  // "constructor".
  const groups = account && por_cuenta ? (new Map(Object.entries(por_cuenta)).get(account) ?? []) : grupos
  return groups.filter(({ moneda }) => !currency || moneda === currency)
}

export const filterEntries = (entries: PortfolioEntry[], { account, currency }: AccountAndCurrency) =>
  entries.filter(({ cuenta, moneda }) => (!account || cuenta === account) && (!currency || moneda === currency))
