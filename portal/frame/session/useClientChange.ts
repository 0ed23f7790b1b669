import { useEffect, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import { departureStore } from '#kit/topbar/departure.ts'

/**
 * Follows a change of client that this tab did not make. The session record tells only a name, which a renaming
 * changes too: it was a change of client when the former name is still one of the firm's. Call `check` with that name;
 * `unsettled` holds until it is known. After an outage it asks again with each new `checkedAt`.
 */
export function useClientChange(checkedAt: number) {
  const [formerName, setFormerName] = useState<string>()

  useEffect(() => {
    if (!formerName) return
    let current = true
    async function follow() {
      const { empresas } = await apiClient.estudio()
      const from = empresas.find(({ nombre, actual }) => nombre === formerName && !actual)
      const to = empresas.find(({ actual }) => actual)
      if (current && from && to) {
        departureStore.set({ of: 'company', from: String(from.org_id), to: String(to.org_id), elsewhere: true })
      }
    }
    const settle = () => current && setFormerName(undefined)
    follow().then(settle, (error) => isOutage(error) || settle())
    return () => {
      current = false
    }
  }, [formerName, checkedAt])

  return { check: (name: string) => setFormerName((waiting) => waiting ?? name), unsettled: formerName !== undefined }
}
