import { useRef, useState } from 'react'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { restDuring } from '#core/api/sessionMoves.ts'
import { departureStore } from '#kit/topbar/departure.ts'
import { untilAnswered } from '#kit/topbar/sessionChanges.ts'

/**
 * Follows a change of client that this tab did not make. The session record tells only a name, which a renaming
 * changes too: it was a change of client when the former name is still one of the firm's. Call `check` with that name;
 * `unsettled` holds until it is known. Meanwhile what stands on screen may belong to the client that was left.
 */
export function useClientChange() {
  const isMounted = useIsMounted()
  const [unsettled, setUnsettled] = useState(false)
  const formerName = useRef('')

  async function follow() {
    const { empresas } = await untilAnswered(apiClient.estudio)
    const from = empresas.find(({ nombre, actual }) => nombre === formerName.current && !actual)
    const to = empresas.find(({ actual }) => actual)
    if (isMounted() && from && to)
      departureStore.set({ of: 'company', from: String(from.org_id), to: String(to.org_id), elsewhere: true })
  }

  async function check(name: string) {
    if (formerName.current) return
    formerName.current = name
    setUnsettled(true)
    await restDuring(follow).catch(() => {})
    formerName.current = ''
    setUnsettled(false)
  }

  return { check, unsettled }
}
