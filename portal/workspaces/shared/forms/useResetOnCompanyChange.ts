import { useState } from 'react'
import { useChosenCompany } from '#core/session.ts'

/**
 * For an account of the company's own, which stays in a form for the next time: `drop` is called while drawing, so it may
 * only set the caller's own state. It waits while `isTyped`: that text is asked about before it goes to another company.
 */
export function useResetOnCompanyChange(reset: () => void, isTyped = false) {
  const company = useChosenCompany()?.id
  const [lastCompany, setLastCompany] = useState(company)
  if (company === lastCompany || isTyped) return
  setLastCompany(company)
  if (lastCompany) reset()
}
