import { capitalize } from '#base/text.ts'
import { useCurrentUser } from '#core/session.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { hasSwitchedClients } from './sessionChanges.ts'

/**
 * Returns the label for all companies of the current client if the user is an accountant with several clients, otherwise
 * undefined. "Todas las empresas" alone would not say whose companies these are.
 */
export function useClientLabel() {
  const t = useTexts(companyTexts)
  const { username, org, empresas = [] } = useCurrentUser() ?? {}
  if (!hasSwitchedClients(username)) return undefined
  return empresas.length > 1 ? t.pair('Todas · {org}', 'All · {org}', { org: capitalize(org) }) : capitalize(org)
}
