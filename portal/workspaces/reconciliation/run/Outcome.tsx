import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import type { InWorkspace } from './useWorkspace.ts'

/** How the last action went. It stands in the dialog while one is open, else under the table. */
export function Outcome({ workspace: { decision, otherAction, pages, dialog } }: InWorkspace) {
  const t = useReconciliationTexts()
  const refusal = decision.error && (
    <>
      {decision.error}
      {!dialog.shown && <InlineAction onClick={pages.refetch}>{t.pair('Actualizar', 'Refresh')}</InlineAction>}
    </>
  )
  function dismiss() {
    decision.dismiss()
    otherAction.dismiss()
  }
  return (
    <ActionLine
      error={otherAction.error ?? (otherAction.notice ? undefined : refusal)}
      notice={otherAction.notice ?? decision.notice}
      dismiss={dismiss}
      className="w-full"
    />
  )
}
