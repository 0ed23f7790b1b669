import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { asRecord } from '#base/values.ts'
import { withParameters } from '#base/withParameters.ts'
import { useCurrentUser } from '#core/session.ts'

/**
 * Holds the id of the record that is selected in a list. Every selection gets a new `key`, even if the same record is
 * selected again.
 */
export function useSelectedRecord(initialId?: string | null) {
  const [{ id, key }, setChoice] = useState({ id: initialId || undefined, key: 0 })
  const choose = (next: string | undefined) => setChoice((current) => ({ id: next, key: current.key + 1 }))
  return { id, key, choose }
}

export type SelectedRecord = ReturnType<typeof useSelectedRecord>

/** The URL parameters that contain the id of a selected record. */
const CHOICE_PARAMETERS = ['cycle', 'contract', 'import'] as const

/**
 * Like `useSelectedRecord`, but keeps the selection in a URL parameter, so that links, reloads and the back button of
 * an invoice restore it.
 */
export function useSelectedRecordInUrl(parameter: (typeof CHOICE_PARAMETERS)[number] | undefined): SelectedRecord {
  const [searchParams, setSearchParams] = useSearchParams()
  const isOwnUpdate = asRecord(useLocation().state).choiceNoted === true
  const urlId = (parameter && searchParams.get(parameter)) || undefined
  const choice = useSelectedRecord(urlId)
  const [lastUrlId, setLastUrlId] = useState(urlId)
  if (lastUrlId !== urlId) {
    setLastUrlId(urlId)
    if (!isOwnUpdate) choice.choose(urlId)
  }

  // Update the URL in an effect. If a record is created after the user has left the tab, this must not navigate back to
  // it.
  const saveInUrl = useEffectEvent((chosen: string | undefined) => {
    if (!parameter || chosen === urlId) return
    setSearchParams(withParameters(searchParams, { [parameter]: chosen }), {
      replace: true,
      state: { choiceNoted: true },
    })
  })
  useEffect(() => saveInUrl(choice.id), [choice.id])
  return choice
}

/**
 * Removes the selected records and the open invoice from the URL when the user switches to another company, which does
 * not have them. Keeps them if the user chooses all companies.
 */
export function useClearUrlOnCompanyChange() {
  const [searchParams, setSearchParams] = useSearchParams()
  const company = useCurrentUser()?.empresa
  const lastCompany = useRef(company)
  const clearUrl = useEffectEvent(() => {
    const next = withParameters(
      searchParams,
      Object.fromEntries([...CHOICE_PARAMETERS, 'invoice'].map((name) => [name, undefined])),
    )
    if (String(next) !== String(searchParams)) setSearchParams(next, { replace: true })
  })
  useEffect(() => {
    if (lastCompany.current !== undefined && lastCompany.current !== company && company) clearUrl()
    lastCompany.current = company
  }, [company])
}
