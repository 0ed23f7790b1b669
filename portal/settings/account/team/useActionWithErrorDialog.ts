import { errorMessage } from '#core/api/errors.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { alertDialog } from '#kit/dialogs/confirmDialog.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * Runs an action and shows its error in a dialog. In the card, the user could overlook that suspending a member has
 * failed.
 */
export function useActionWithErrorDialog() {
  const t = useTexts(accountTexts)
  const { run, busy } = useAction()
  const showError = (error: unknown) => void alertDialog(errorMessage(error), t('acc.action_failed'))
  return {
    busy,
    run: (task: () => Promise<unknown>, refresh?: StaleKeys) => run(() => task().catch(showError), { refresh }),
  }
}
