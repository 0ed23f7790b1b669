import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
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

/**
 * Removes the open invoice and the linked import from the URL when the user switches to another company, which does not
 * have them. Keeps them if the user chooses all companies, and while the open invoice has unsaved changes.
 */
export function useClearUrlOnCompanyChange(hasUnsavedChanges: boolean) {
  const [searchParams, setSearchParams] = useSearchParams()
  const company = useCurrentUser()?.empresa
  const lastCompany = useRef(company)
  const clearUrl = useEffectEvent(() => {
    const next = withParameters(searchParams, { invoice: undefined, import: undefined })
    if (String(next) !== String(searchParams)) setSearchParams(next, { replace: true })
  })
  useEffect(() => {
    if (hasUnsavedChanges) return
    if (lastCompany.current !== undefined && lastCompany.current !== company && company) clearUrl()
    lastCompany.current = company
  }, [company, hasUnsavedChanges])
}
