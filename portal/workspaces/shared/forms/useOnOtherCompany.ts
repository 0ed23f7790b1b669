import { useState } from 'react'
import { useChosenCompany } from '#core/session.ts'

/**
 * For an account of the company's own, which stays in a form for the next time: `drop` is called while drawing, so it may
 * only set the caller's own state.
 */
export function useOnOtherCompany(drop: () => void) {
  const company = useChosenCompany()?.id
  const [last, setLast] = useState(company)
  if (!company || company === last) return
  setLast(company)
  if (last) drop()
}
