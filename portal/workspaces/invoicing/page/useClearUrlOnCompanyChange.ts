import { useEffect, useEffectEvent, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { withChangedParameters } from '#base/withChangedParameters.ts'
import { useCurrentUser } from '#core/session.ts'

/**
 * When the user switches to another company (not to all companies), removes the invoice and the import from the URL,
 * because they belong to the previous company. Set `keepsInvoice` if the open invoice has unsaved changes, or is a new
 * credit or debit note.
 */
export function useClearUrlOnCompanyChange(keepsInvoice: boolean) {
  const [searchParams, setSearchParams] = useSearchParams()
  const company = useCurrentUser()?.empresa
  const lastCompany = useRef(company)
  const clearUrl = useEffectEvent(() => {
    if (keepsInvoice) return
    const next = withChangedParameters(searchParams, { invoice: undefined, import: undefined })
    if (String(next) !== String(searchParams)) setSearchParams(next, { replace: true })
  })
  useEffect(() => {
    if (lastCompany.current !== undefined && lastCompany.current !== company && company) clearUrl()
    lastCompany.current = company
  }, [company])
}
