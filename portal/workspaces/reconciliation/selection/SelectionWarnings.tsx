import { useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import type { InWorkspace } from '../run/useWorkspace.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'

export function StaleWarning() {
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

const MAX_COLLAPSED_GROUPS = 3

/**
 * Shows a button for each group of the selection. There may be fifty, which would cover the table, so only the first
 * ones are shown at first.
 */
function GroupButtons({ ids, onOpen }: { ids: string[]; onOpen: (id: string) => void }) {
  const t = useReconciliationTexts()
  const [all, setAll] = useState(false)
  return (
    <div className="flex max-h-24 flex-wrap gap-1.5 overflow-y-auto">
      {(all ? ids : ids.slice(0, MAX_COLLAPSED_GROUPS)).map((id, index) => (
        <ActionButton key={id} type="button" size="sm" onClick={() => onOpen(id)}>
          {`${t.pair('Ver conciliación', 'View reconciliation')}${ids.length > 1 ? ` ${index + 1}` : ''}`}
        </ActionButton>
      ))}
      {ids.length > MAX_COLLAPSED_GROUPS && (
        <ActionButton type="button" size="sm" variant="ghost" aria-expanded={all} onClick={() => setAll(!all)}>
          {all
            ? t.pair('Ver menos', 'Show fewer')
            : t.pair('Ver las {count}', 'Show all {count}', { count: formatCount(ids.length, t) })}
        </ActionButton>
      )}
    </div>
  )
}

export function SelectionWarnings({ workspace: { selection, dialog } }: InWorkspace) {
  const t = useReconciliationTexts()
  const { isStale, groupIds } = selection
  return (
    <>
      {isStale && <StaleWarning />}
      {groupIds.length > 0 && (
        <Warning>
          <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5">
            <p>
              {t.pair(
                'Hay movimientos ya asociados. Abrí su conciliación para revisarlos o desconciliarlos.',
                'Some transactions are already associated. Open their reconciliation to review or unreconcile them.',
              )}
            </p>
            <GroupButtons ids={groupIds} onOpen={dialog.openGroupById} />
          </div>
        </Warning>
      )}
    </>
  )
}
