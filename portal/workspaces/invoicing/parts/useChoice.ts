import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { asRecord } from '#base/values.ts'
import { withParameters } from '#base/withParameters.ts'
import { useCurrentUser } from '#core/session.ts'

/** The record that a list has chosen. Every choice has a `key` of its own, also a second one of the same record. */
export function useChoice(initialId?: string | null) {
  const [{ id, key }, setChoice] = useState({ id: initialId || undefined, key: 0 })
  const choose = (next: string | undefined) => setChoice((before) => ({ id: next, key: before.key + 1 }))
  return { id, key, choose }
}

export type Choice = ReturnType<typeof useChoice>

/** The parameters of the address that name a chosen record. */
const LINK_PARAMETERS = ['cycle', 'contract', 'import'] as const

/** `useChoice` that a parameter of the address names, where a link, a reload and the way back from an invoice find it. */
export function useLinkedChoice(parameter: (typeof LINK_PARAMETERS)[number] | undefined): Choice {
  const [address, setAddress] = useSearchParams()
  const isOwnUpdate = asRecord(useLocation().state).choiceNoted === true
  const linked = (parameter && address.get(parameter)) || undefined
  const choice = useChoice(linked)
  const [lastLinked, setLastLinked] = useState(linked)
  if (lastLinked !== linked) {
    setLastLinked(linked)
    if (!isOwnUpdate) choice.choose(linked)
  }

  // After drawing, so that a record that is made once the tab was left does not lead back to it.
  const saveInUrl = useEffectEvent((chosen: string | undefined) => {
    if (!parameter || chosen === linked) return
    setAddress(withParameters(address, { [parameter]: chosen }), { replace: true, state: { choiceNoted: true } })
  })
  useEffect(() => saveInUrl(choice.id), [choice.id])
  return choice
}

/** For the page: another company does not have the records that were chosen, nor the open invoice. All of them do. */
export function useClearLinksOnCompanyChange() {
  const [address, setAddress] = useSearchParams()
  const company = useCurrentUser()?.empresa
  const before = useRef(company)
  const clearLinks = useEffectEvent(() => {
    const next = withParameters(
      address,
      Object.fromEntries([...LINK_PARAMETERS, 'invoice'].map((name) => [name, undefined])),
    )
    if (next.size !== address.size) setAddress(next, { replace: true })
  })
  useEffect(() => {
    if (before.current !== undefined && before.current !== company && company) clearLinks()
    before.current = company
  }, [company])
}
