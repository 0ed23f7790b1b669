import { capitalize } from '#base/text.ts'
import { useCurrentUser } from '#core/session.ts'
import { companyTexts } from '#locale/texts/companies.ts'
import { useTexts } from '#locale/translate.ts'
import { hasSwitchedClients } from './sessionChanges.ts'

/**
 * Returns a label for all companies of the current client, such as "Todas · Ferretería Sur". Returns undefined if the
 * user has never switched between clients in this browser.
 */
export function useClientLabel() {
  const t = useTexts(companyTexts)
  const { username, org, empresas = [] } = useCurrentUser() ?? {}
  if (!hasSwitchedClients(username)) return undefined
  return empresas.length > 1 ? t.pair('Todas · {org}', 'All · {org}', { org: capitalize(org) }) : capitalize(org)
}
