/*
 * Draws the run's dialog and derives its title, size and body from the mode in `shown`. The state
 * stays in `workspace.dialog`: closing calls its `close`, and a new mode arrives as a changed prop
 * while the same `Modal` remains in place.
 */
import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { DialogHeader, Modal } from '#kit/dialogs/Dialog.tsx'
import { ChangeHistoryView } from '../groups/ChangeHistoryView.tsx'
import { GroupDetailView } from '../groups/GroupDetailView.tsx'
import { GroupsListView } from '../groups/GroupsListView.tsx'
import { RulesPanel } from '../rules/RulesPanel.tsx'
import { ManualReconciliationDialog } from '../selection/ManualReconciliationDialog.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { LiveWalkthrough } from '../walkthrough/LiveWalkthrough.tsx'
import type { DialogMode } from './useRunDialog.ts'
import type { RunWorkspaceProps } from './useWorkspace.ts'

/**
 * `shown` cannot be empty: `ReconciliationWorkspace` mounts the dialog only while a mode is set.
 */
type Props = RunWorkspaceProps & { shown: DialogMode; findFallbackFocus: () => HTMLElement | null | undefined }

/** A single dialog whose content changes, so that it does not close and reopen between the list and a group. */
export function WorkspaceDialog({ workspace, shown, findFallbackFocus }: Props) {
  const t = useReconciliationTexts()
  const { mode } = shown
  // The header looks its title up by `mode`, so a new mode needs an entry here as well as a body
  // below.
  const titles = {
    manual: t.pair('Conciliación manual', 'Manual reconciliation'),
    conciliaciones: t.pair('Conciliaciones', 'Reconciliations'),
    detalle: t.pair('Detalle de conciliación', 'Reconciliation details'),
    historial: t.pair('Historial de cambios', 'Change history'),
    reglas: t.pair('Reglas de conciliación', 'Reconciliation rules'),
    proceso: t.pair('Conciliación en vivo', 'Reconciliation live'),
  }

  // Width and height are fixed independently. 'reglas' gets both, 'manual' and 'detalle' only the
  // width, 'proceso' only the height, and 'historial' neither. The width is the smaller of the two
  // values: 920px in a window of 1000px, but 752px in one of 800px.
  const size = classNames(
    mode !== 'historial' && mode !== 'proceso' && 'w-[min(920px,94vw)]',
    (mode === 'conciliaciones' || mode === 'reglas' || mode === 'proceso') && 'h-[min(760px,92dvh)]',
  )
  // The 'detalle' branch tests `shown.mode` rather than the extracted `mode`, because that check
  // is what lets TypeScript narrow `shown` and accept `shown.group`.
  return (
    <Modal
      onClose={workspace.dialog.close}
      findFallbackFocus={findFallbackFocus}
      className={classNames(dialogClasses.content, '@container', size)}
    >
      <DialogHeader title={titles[mode]} />
      {mode === 'manual' && <ManualReconciliationDialog workspace={workspace} />}
      {mode === 'conciliaciones' && <GroupsListView workspace={workspace} />}
      {shown.mode === 'detalle' && <GroupDetailView workspace={workspace} group={shown.group} />}
      {mode === 'historial' && <ChangeHistoryView workspace={workspace} />}
      {mode === 'reglas' && <RulesPanel workspace={workspace} />}
      {mode === 'proceso' && <LiveWalkthrough data={workspace.data} formatTotal={workspace.pages.formatTotal} />}
    </Modal>
  )
}
