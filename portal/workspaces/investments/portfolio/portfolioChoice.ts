import { useSearchParams } from 'react-router'
import { withParameters } from '#base/withParameters.ts'
import type { PortfolioData, PortfolioEntry } from '#core/api/portfolioRecords.ts'

/** The chosen account and currency. An empty text means all. */
export type PortfolioChoice = { account: string; currency: string }

const PARAMETERS = { account: 'cuenta_inversiones', currency: 'moneda_inversiones' }

/**
 * Keeps the choice in the URL, so that all portfolios of the page share it and it survives a reload. In a preview there
 * is no choice.
 */
export function usePortfolioChoice(preview: boolean) {
  const [searchParams, setSearchParams] = useSearchParams()
  const readParameter = (name: string) => (preview ? '' : (searchParams.get(name) ?? ''))
  const choice: PortfolioChoice = {
    account: readParameter(PARAMETERS.account),
    currency: readParameter(PARAMETERS.currency),
  }

  const choose = (what: keyof PortfolioChoice, value: string) =>
    setSearchParams(withParameters(searchParams, { [PARAMETERS[what]]: value }), { replace: true })
  return [choice, choose] as const
}

export const availableAccounts = (data: PortfolioData) =>
  data.cuentas_disponibles ?? Object.keys(data.por_cuenta ?? {}).sort()

export const availableCurrencies = (data: PortfolioData) =>
  data.monedas_disponibles ?? data.grupos.map(({ moneda }) => moneda)

export function filterGroups({ grupos, por_cuenta }: PortfolioData, { account, currency }: PortfolioChoice) {
  // The account name comes from the URL, so it could also be an inherited property such as "constructor". A `Map` has
  // none.
  const groups = account && por_cuenta ? (new Map(Object.entries(por_cuenta)).get(account) ?? []) : grupos
  return groups.filter(({ moneda }) => !currency || moneda === currency)
}

export const filterEntries = (entries: PortfolioEntry[], { account, currency }: PortfolioChoice) =>
  entries.filter(({ cuenta, moneda }) => (!account || cuenta === account) && (!currency || moneda === currency))
