import { useEffect, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { departureStore, sessionMoves } from '#kit/topbar/departure.ts'
import { untilAnswered } from '#kit/topbar/sessionChanges.ts'

/**
 * Follows a change of client that this tab did not make. The session record tells only a name, which a renaming
 * changes too: it was a change of client when the former name is still one of the firm's. Call `check` with that name;
 * `unsettled` holds until it is known. Meanwhile what stands on screen may belong to the client that was left.
 */
export function useClientChange() {
  const [formerName, setFormerName] = useState<string>()

  useEffect(() => {
    if (!formerName) return
    let current = true
    async function follow() {
      const { empresas } = await untilAnswered(apiClient.estudio)
      const from = empresas.find(({ nombre, actual }) => nombre === formerName && !actual)
      const to = empresas.find(({ actual }) => actual)
      if (current && from && to) {
        departureStore.set({ of: 'company', from: String(from.org_id), to: String(to.org_id), elsewhere: true })
      }
    }
    const settle = () => current && setFormerName(undefined)
    sessionMoves.set(true)
    follow().then(settle, settle)
    return () => {
      current = false
      sessionMoves.set(false)
    }
  }, [formerName])

  return { check: (name: string) => setFormerName((waiting) => waiting ?? name), unsettled: formerName !== undefined }
}
