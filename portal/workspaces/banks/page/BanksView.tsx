/*
 * Lays out the whole bank page from one `banks` object. Until a report with accounts is available,
 * it shows only the active filters and the state of the request. After that, it shows the tabs
 * with their toolbar, notices and filters, plus a drawer for the selected movement. The children
 * call functions of `banks` to change tab, filters or selection, and the new state comes back
 * through the same object.
 */
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { PageTabs } from '../../shared/page/PageTabs.tsx'
import { AccountsTab } from '../accounts/AccountsTab.tsx'
import { MovementDrawer } from '../movements/MovementDrawer.tsx'
import { MovementsTab } from '../movements/MovementsTab.tsx'
import { SummaryTab } from '../summary/SummaryTab.tsx'
import { ActiveFilters } from './ActiveFilters.tsx'
import { BanksToolbar } from './BanksToolbar.tsx'
import { filteredAccounts } from './bankReport.ts'
import { FilterPanel } from './FilterPanel.tsx'
import { MatchesBanner, NoAccounts } from './pageNotes.tsx'
import { ReportState } from './ReportState.tsx'
import { BANKS_TABS, type Banks, type BanksTab } from './useBanksPage.ts'

/**
 * The movements tab comes first because it places its own `ReportState` below its chips and search
 * box, so these stay usable while the report loads or fails. The other tabs are rendered only once
 * a report exists.
 */
function SelectedTabContent({ banks }: { banks: Banks }) {
  if (banks.tab === 'movimientos') return <MovementsTab banks={banks} />
  return (
    <ReportState banks={banks}>
      {(report) =>
        banks.tab === 'resumen' ? (
          <SummaryTab {...banks} report={report} />
        ) : (
          <AccountsTab
            accounts={filteredAccounts(report)}
            search={banks.accountSearch}
            onSearch={banks.setAccountSearch}
            onOpen={banks.openAccountMovements}
          />
        )
      }
    </ReportState>
  )
}

export function BanksView({ banks }: { banks: Banks }) {
  const { report, lastReport, matches, selected, tab } = banks
  // Checking `lastReport` instead of `report` keeps the tabs and the filter panel in place when
  // the current filters have no report yet. The condition covers both a missing report and one
  // without accounts. `ReportState` then tells them apart, and `connected` is true if there are
  // banks but no accounts.
  if (!lastReport?.cuentas.length) {
    return (
      <div className={classNames('flex flex-col gap-4', banks.framed && 'pt-3')}>
        <ActiveFilters banks={banks} />
        <ReportState banks={banks}>
          {({ bancos }) => (
            <Card>
              <NoAccounts connected={bancos.length > 0} />
            </Card>
          )}
        </ReportState>
      </div>
    )
  }

  // The empty `div` is the scroll target for the start of the tabs, and its margin leaves room for
  // the section bar. The error boundary wraps only the tab's content, so if that fails to render,
  // the toolbar and the filters remain available.
  return (
    <>
      <div ref={banks.tabsStart} className="scroll-mt-(--section-bar-height)" />
      <PageTabs<BanksTab>
        providesBarHeight
        inWidget={!banks.framed}
        tabs={{
          label: 'Bancos',
          idBase: banks.id,
          value: tab,
          onChange: banks.setTab,
          items: [
            { value: 'resumen', label: BANKS_TABS.resumen },
            { value: 'movimientos', label: BANKS_TABS.movimientos, count: report?.cantidad },
            { value: 'cuentas', label: BANKS_TABS.cuentas, count: report && filteredAccounts(report).length },
          ],
        }}
        toolbar={<BanksToolbar banks={banks} />}
        notices={
          <>
            <ActionLine {...banks.exporting} />
            {/* While the movement's drawer is open, hide the result of a confirmation here, because the drawer shows
                it. */}
            {!matches.wasTried(selected) && <ActionLine {...matches.confirming} />}
          </>
        }
      >
        {banks.panelOpen && <FilterPanel banks={banks} choices={lastReport} />}
        <MatchesBanner count={matches.pending.length} />
        <ActiveFilters banks={banks} />
        <ErrorBoundary resetKey={report}>
          <SelectedTabContent banks={banks} />
        </ErrorBoundary>
      </PageTabs>
      {selected && (
        <MovementDrawer
          movement={selected}
          otherMovements={banks.list.rows}
          matches={matches}
          onClose={() => banks.select(undefined)}
          onOpenAccount={banks.openMovementsLike}
        />
      )}
    </>
  )
}
