import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { localStore } from '#base/storage.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { isOutage } from '#core/api/errors.ts'
import type { FirmCompany } from '#core/api/organizations.ts'
import { withTimeout } from '#core/api/timing.ts'
import { CLIENTS_KEY } from '#core/drafts.ts'
import { meQuery } from '#core/session.ts'
import { fetchAfterCompanySwitch } from '#kit/topbar/sessionChanges.ts'
import { type SessionEnd, sessionEndStore } from '#kit/topbar/sessionEnd.ts'

/**
 * How long to wait for the server's list of clients if another tab has stored a copy. The frame is inert during this
 * time.
 */
const MAX_WAIT_MS = 5000

/**
 * Fetches the clients of the accounting firm. During an outage, returns the list that another tab has stored, if its
 * current client is still that of the session.
 */
async function fetchFirmClients(cache: QueryClient) {
  const clients = localStore.getJson(CLIENTS_KEY) as FirmCompany[] | null
  const org = cache.getQueryData(meQuery.queryKey)?.org
  const stored = clients?.some(({ actual, nombre }) => actual && nombre === org) && clients
  try {
    return (await withTimeout(apiClient.estudio, null, stored ? MAX_WAIT_MS : undefined)).empresas
  } catch (error) {
    if (stored && isOutage(error)) return stored
    throw error
  }
}

/**
 * Finds out whether a new company name means a switch to another client, or only a new name for the same company. Call
 * `check` with the old name: if another client has that name, the client was switched. While `isChecking`, the data on
 * screen may belong to the old client.
 */
export function useClientSwitchCheck() {
  const cache = useQueryClient()
  const isMounted = useIsMounted()
  const [isChecking, setIsChecking] = useState(false)

  async function followClientSwitch(formerName: string) {
    const clients = await fetchAfterCompanySwitch(() => fetchFirmClients(cache))
    const from = clients.find(({ nombre, actual }) => nombre === formerName && !actual)
    const to = clients.find(({ actual }) => actual)
    if (!isMounted() || !from || !to) return
    const sessionEnd: SessionEnd = {
      kind: 'company',
      from: String(from.org_id),
      to: String(to.org_id),
      inOtherTab: true,
    }
    await runCompanySwitch(async () => sessionEndStore.set(sessionEnd))
  }

  /**
   * Blocks the frame during the check if the user has switched clients before (`hasClients`). For all other users, a
   * new name usually means that the company was renamed.
   */
  async function check(name: string, hasClients: boolean) {
    if (isChecking) return
    setIsChecking(true)
    await (hasClients ? runCompanySwitch(() => followClientSwitch(name)) : followClientSwitch(name)).catch(() => {})
    setIsChecking(false)
  }

  return { check, isChecking }
}
