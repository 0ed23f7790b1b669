import { useState } from 'react'
import { useChosenCompany } from '#core/session.ts'

/**
 * Calls `reset` when the chosen company changes, for example to clear a bank account. Does nothing while
 * `hasTypedText`, because the user is asked before typed text is sent to another company. `reset` is called during
 * rendering, so it may only set the caller's own state.
 */
export function useResetOnCompanyChange(reset: () => void, hasTypedText = false) {
  const company = useChosenCompany()?.id
  const [lastCompany, setLastCompany] = useState(company)
  if (company === lastCompany || hasTypedText) return
  setLastCompany(company)
  if (lastCompany) reset()
}
