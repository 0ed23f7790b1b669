import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import type { RunWorkspaceProps } from './useWorkspace.ts'

/** Shows the result of the last action, either in the open dialog or below the table. */
export function LastActionMessage({ workspace: { decision, otherAction, pages, dialog } }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const decisionError = decision.error && (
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
      error={otherAction.error ?? (otherAction.notice ? undefined : decisionError)}
      notice={otherAction.notice ?? decision.notice}
      dismiss={dismiss}
      className="w-full"
    />
  )
}
