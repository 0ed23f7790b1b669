import { useState } from 'react'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { fetchAfterSwitch } from '#kit/topbar/sessionChanges.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'

/**
 * Follows a change of client that this tab did not make. The session record tells only a name, which a renaming
 * changes too: it was a change of client when the former name is still one of the firm's. Call `check` with that name;
 * `unsettled` holds until it is known. Meanwhile what stands on screen may belong to the client that was left.
 */
export function useClientChange() {
  const isMounted = useIsMounted()
  const [isChecking, setIsChecking] = useState(false)

  async function followClientSwitch(formerName: string) {
    const { empresas } = await fetchAfterSwitch(apiClient.estudio)
    const from = empresas.find(({ nombre, actual }) => nombre === formerName && !actual)
    const to = empresas.find(({ actual }) => actual)
    if (!isMounted() || !from || !to) return
    const sessionEnd = { of: 'company', from: String(from.org_id), to: String(to.org_id), elsewhere: true } as const
    await runCompanySwitch(async () => sessionEndStore.set(sessionEnd))
  }

  /** Whoever has never changed clients works on: a new name of their workspace ends nothing that is under way. */
  async function check(name: string, hasClients: boolean) {
    if (isChecking) return
    setIsChecking(true)
    await (hasClients ? runCompanySwitch(() => followClientSwitch(name)) : followClientSwitch(name)).catch(() => {})
    setIsChecking(false)
  }

  return { check, isChecking }
}
