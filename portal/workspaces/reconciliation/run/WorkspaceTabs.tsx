/*
 * Draws the row of tabs and, for the tables, a filter next to it. Nothing is stored here: a click
 * calls `workspace.showTab`, and the new `tab` comes back through the props to move the highlight,
 * the focus and the filter. Pending counts come from `runInfo` and are left out until it has
 * loaded.
 */
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Switch } from '#kit/fields/Switch.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { SIDE_FILTERS, setColumnFilterText } from '../worktable/worktableState.ts'
import type { RunWorkspaceProps, WorkspaceTab } from './useWorkspace.ts'

/**
 * The highlighted look hangs on the `aria-current` attribute, so what is seen and what a screen
 * reader announces change together.
 */
const TAB =
  'touch-target inline-flex h-8.5 items-center gap-1.5 whitespace-nowrap rounded-control px-3 text-muted transition-colors hover:bg-hover hover:text-ink aria-[current]:bg-accent-soft aria-[current]:font-semibold aria-[current]:text-accent'

/**
 * Works as a pair of toggles: choosing the other side replaces the filter, and choosing the side
 * already set clears it. `pages.table` and `pages.setTable` refer to the open view, so this must
 * be rendered only on the pending tab, or it would filter another table.
 */
function PendingSourceFilter({ workspace: { pages, texts } }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { runInfo, table } = pages
  // Both chips show a count from `runInfo`, so there is nothing to draw before it exists.
  if (!runInfo) return null
  return (
    <FilterChips
      label={t.pair('Pendientes por origen', 'Pending by source')}
      chips={[
        { value: SIDE_FILTERS.banco, label: `${texts.sideATab} · ${formatCount(runInfo.pendientes_banco, t)}` },
        {
          value: SIDE_FILTERS.contabilidad,
          label: `${texts.sideBTab} · ${formatCount(runInfo.pendientes_contabilidad, t)}`,
        },
      ]}
      value={table.filtros.origen}
      onChange={(side) =>
        pages.setTable(setColumnFilterText(table, 'origen', side === table.filtros.origen ? '' : side))
      }
    />
  )
}

/** Shows the tabs, and beside them the filter of the current tab. */
export function WorkspaceTabs({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { tab, pages, texts } = workspace
  const { runInfo } = pages
  // The buttons of the guide open a table and disappear, so move focus to the current tab.
  const current = useFocusAfterViewChange<HTMLButtonElement>(tab)
  // The array order is the order on screen. The two side tabs take their names from `texts`, which
  // vary with the type of reconciliation, and the others have fixed names.
  const tabs: Array<[WorkspaceTab, string]> = [
    ['guiada', t.pair('Guía', 'Guided')],
    ['banco', texts.sideATab],
    ['contabilidad', texts.sideBTab],
    ['pendientes', t.pair('Pendientes', 'Pending')],
    ['cierre', t.pair('Excepciones y cierre', 'Exceptions & close')],
  ]
  // The ref goes to the current button alone, as the target for moving the focus. The pending tab
  // adds up both sides, so 12 pending in the bank and 5 in accounting show as 17. The switch on
  // the two side tabs reads one shared `onlyPending` flag, not one for each tab.
  return (
    <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 print:hidden">
      <nav aria-label={t.pair('Vistas de conciliación', 'Reconciliation views')} className="flex flex-wrap gap-0.75">
        {tabs.map(([view, label]) => (
          <button
            key={view}
            ref={view === tab ? current : undefined}
            type="button"
            aria-current={view === tab ? 'page' : undefined}
            onClick={() => workspace.showTab(view)}
            className={TAB}
          >
            {label}{' '}
            {view === 'pendientes' && runInfo && (
              <Pill className="figures h-5 px-1.5">
                {formatCount(runInfo.pendientes_banco + runInfo.pendientes_contabilidad, t)}
              </Pill>
            )}
          </button>
        ))}
      </nav>
      {tab === 'pendientes' && <PendingSourceFilter workspace={workspace} />}
      {(tab === 'banco' || tab === 'contabilidad') && (
        <Switch
          label={t.pair('Solo sin conciliar', 'Only unreconciled')}
          checked={pages.onlyPending}
          onChange={pages.showOnlyPending}
          className="text-compact"
        />
      )}
    </div>
  )
}
