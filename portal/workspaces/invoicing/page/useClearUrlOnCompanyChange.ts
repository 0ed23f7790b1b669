import { useEffect, useEffectEvent, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withParameters } from '#base/withParameters.ts'
import { useCurrentUser } from '#core/session.ts'

/**
 * Removes the open invoice and the linked import from the URL when the user switches to another company, which does not
 * have them. Keeps them if the user chooses all companies. If the open invoice has unsaved changes, it keeps them and
 * calls `onKeep`.
 */
export function useClearUrlOnCompanyChange(hasUnsavedChanges: boolean, onKeep: () => void) {
  const [searchParams, setSearchParams] = useSearchParams()
  const company = useCurrentUser()?.empresa
  const lastCompany = useRef(company)
  const clearUrl = useEffectEvent(() => {
    if (hasUnsavedChanges) return onKeep()
    const next = withParameters(searchParams, { invoice: undefined, import: undefined })
    if (String(next) !== String(searchParams)) setSearchParams(next, { replace: true })
  })
  useEffect(() => {
    if (lastCompany.current !== undefined && lastCompany.current !== company && company) clearUrl()
    lastCompany.current = company
  }, [company])
}
