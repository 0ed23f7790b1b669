import { useSeesOnlyPart } from '#core/access.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'

/** No bank account belongs to a single store, so whoever sees only some is shown none of the balances there are. */
export function useWhyNoBalance() {
  const t = useTexts(financeTexts)
  return t(useSeesOnlyPart() ? 'cash.balance_not_yours' : 'f.no_balance')
}
