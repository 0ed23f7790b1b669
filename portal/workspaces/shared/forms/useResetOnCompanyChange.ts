import { useState } from 'react'
import { useChosenCompany } from '#core/session.ts'

/**
 * Calls `reset` when the chosen company changes, for example to clear a bank account that stays in a form for the next
 * time. `reset` is called during rendering, so it may only set the caller's own state. While `isTyped`, nothing is
 * reset: the user is asked about typed text before it is sent to another company.
 */
export function useResetOnCompanyChange(reset: () => void, isTyped = false) {
  const company = useChosenCompany()?.id
  const [lastCompany, setLastCompany] = useState(company)
  if (company === lastCompany || isTyped) return
  setLastCompany(company)
  if (lastCompany) reset()
}
