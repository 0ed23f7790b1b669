import { useHasNoBankAccess } from '#core/access.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'

export function useNoBalanceText() {
  const t = useTexts(financeTexts)
  return t(useHasNoBankAccess() ? 'cash.balance_not_yours' : 'f.no_balance')
}
