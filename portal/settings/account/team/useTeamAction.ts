import { errorMessage } from '#core/api/errors.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { alertDialog } from '#kit/dialogs/confirmDialog.ts'

const showError = (error: unknown) => void alertDialog(errorMessage(error))

/** An action whose failure opens a dialog: nobody may go on believing that somebody has been locked out. */
export function useTeamAction() {
  const { run, busy } = useAction()
  return {
    busy,
    run: (task: () => Promise<unknown>, refresh?: StaleKeys) => run(() => task().catch(showError), { refresh }),
  }
}
