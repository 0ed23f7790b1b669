import { ActionButton } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

export function StaleSelectionWarning() {
  const t = useReconciliationTexts()
  return (
    <Warning role="alert">
      {t.pair(
        'Los datos cambiaron desde tu selección. Limpiá la selección y revisá los movimientos actuales.',
        'Source data changed since your selection. Clear it and review the current transactions.',
      )}
    </Warning>
  )
}

export function SelectionWarnings({ workspace: { selection, dialog } }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { isStale, groupIds } = selection
  return (
    <>
      {isStale && <StaleSelectionWarning />}
      {groupIds.length > 0 && (
        <Warning>
          <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5">
            <p>
              {t.pair(
                'Hay movimientos ya asociados. Abrí su conciliación para revisarlos o desconciliarlos.',
                'Some transactions are already associated. Open their reconciliation to review or unreconcile them.',
              )}
            </p>
            <div className="flex max-h-24 flex-wrap gap-1.5 overflow-y-auto">
              {groupIds.map((id, index) => (
                <ActionButton key={id} type="button" size="sm" onClick={() => dialog.openGroupById(id)}>
                  {`${t.pair('Ver conciliación', 'View reconciliation')}${groupIds.length > 1 ? ` ${index + 1}` : ''}`}
                </ActionButton>
              ))}
            </div>
          </div>
        </Warning>
      )}
    </>
  )
}
