import { useHasNoBankAccess } from '#core/access.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'

/** Returns the reason why the projection has no balance: missing permission or no bank data. */
export function useNoBalanceText() {
  const t = useTexts(financeTexts)
  return t(useHasNoBankAccess() ? 'cash.balance_not_yours' : 'f.no_balance')
}
