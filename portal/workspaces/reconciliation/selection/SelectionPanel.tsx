import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ALL_GROUPS } from '../run/useRunDialog.ts'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { selectedCountText, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { labeledTotals } from './figures.ts'

type Props = RunWorkspaceProps & { findFallbackFocus: () => HTMLElement | null | undefined }

export function SelectionPanel({ workspace, findFallbackFocus }: Props) {
  const t = useReconciliationTexts()
  const { selection, exports } = workspace
  const { rows, tally } = selection
  const cannotReconcile = selection.isStale || selection.groupIds.length > 0

  function clear() {
    findFallbackFocus()?.focus({ preventScroll: true })
    selection.change([])
  }

  return (
    <section
      aria-label={t.pair('Selección de movimientos', 'Transaction selection')}
      className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 rounded-xl bg-surface px-3.5 py-2.5 text-compact shadow-float"
    >
      <p role="status" className="figures flex flex-1 basis-72 flex-wrap gap-x-3.5 gap-y-0.5">
        <b className="font-semibold text-accent">{selectedCountText(rows.length, t)}</b>
        {labeledTotals(tally, t).map(({ key, name, amount, color }) => (
          <span key={key} className="text-muted">
            {name}: <b className={classNames('font-semibold text-ink', color)}>{amount}</b>
          </span>
        ))}
      </p>
      <div className="ml-auto flex flex-wrap justify-end gap-1">
        {workspace.mayExport && (
          <>
            <ActionButton
              type="button"
              variant="ghost"
              className="px-2"
              disabled={exports.running}
              onClick={() => exports.copyMovements(rows)}
            >
              {t.pair('Copiar Excel', 'Copy for Excel')}
            </ActionButton>
            <ActionButton
              type="button"
              variant="ghost"
              className="px-2"
              disabled={exports.running}
              onClick={() => exports.exportWorkspaceMovements(rows)}
            >
              {t.pair('Exportar selección', 'Export selection')}
            </ActionButton>
          </>
        )}
        <ActionButton
          type="button"
          variant="dark"
          disabled={workspace.locked || workspace.pages.loading || cannotReconcile}
          onClick={() => workspace.dialog.open({ mode: 'manual' }, ALL_GROUPS)}
        >
          {t.pair('Conciliar selección', 'Reconcile selection')}
        </ActionButton>
        <ActionButton type="button" variant="ghost" className="px-2" onClick={clear}>
          {t.pair('Limpiar', 'Clear')}
        </ActionButton>
      </div>
      <ActionLine error={tally.problem} className="w-full" />
    </section>
  )
}
