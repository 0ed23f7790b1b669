import { joinWithDots } from '#base/text.ts'
import type { WorkspacePage, WorktableState } from '#core/api/bankAccountingRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Pager } from '#kit/lists/Pager.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { currenciesOf, type Movements, parseCurrencyCodes } from '../movements.ts'
import { mixedCurrenciesMessage } from '../totals.ts'
import { movementCountText, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { BankWorktable } from '../worktable/BankWorktable.tsx'
import type { RunWorkspaceProps } from './useWorkspace.ts'

const NO_ROWS: Movements = []

/**
 * Returns the currencies of the server's totals, which include all pages. If there is more than one page, takes them
 * from the currency filter.
 */
function currenciesInTotals({ filas, paginas, workspace }: WorkspacePage, { valores }: WorktableState) {
  if ((paginas ?? 1) <= 1) return currenciesOf(filas)
  return parseCurrencyCodes(valores?.moneda?.length ? valores.moneda : (workspace.valores?.moneda ?? []))
}

/** Shows the movements of one side, or the pending ones of both, with totals and pages. */
export function MovementsTab({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const me = useCurrentUser()
  const { pages, selection } = workspace
  const { response, error } = pages
  const rows = response?.filas ?? NO_ROWS
  const [currency, another] = response ? currenciesInTotals(response, pages.table) : []
  const formatSum = (cents?: Cents) => formatCents(cents, currency)
  return (
    <>
      {pages.runInfo || error ? (
        <BankWorktable
          preferenceKey={[me?.org, me?.username, workspace.run.tipo, pages.view].join(':')}
          rows={rows}
          total={response?.total ?? 0}
          page={response?.pagina}
          values={pages.runInfo?.valores}
          labels={workspace.labels}
          selected={selection.rows}
          onChange={selection.change}
          state={pages.table}
          onStateChange={pages.setTable}
          disabled={workspace.locked}
          loading={pages.loading}
          // Keep the table and its filters after an error, so that the user can undo a filter that the server cannot
          // process.
          failure={
            error && <FailedState error={error} onRetry={pages.refetch} retryLabel={t.pair('Actualizar', 'Refresh')} />
          }
          onOpenGroup={workspace.dialog.openGroupById}
        />
      ) : (
        <TableSkeleton rows={7} cols={6} label={t.pair('Cargando movimientos…', 'Loading transactions…')} />
      )}
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <p aria-busy={pages.loading} className="worktable-sums figures whitespace-normal text-compact">
          {joinWithDots(
            response && movementCountText(response.total ?? 0, t),
            another
              ? mixedCurrenciesMessage(t)
              : joinWithDots(
                  `${t.pair('Créditos', 'Credits')}: ${formatSum(response?.workspace.totales?.creditos)}`,
                  `${t.pair('Débitos', 'Debits')}: ${formatSum(response?.workspace.totales?.debitos)}`,
                ),
          )}
        </p>
        <Pager
          page={response?.pagina ?? pages.page}
          pages={response?.paginas ?? pages.page}
          busy={pages.loading}
          onPage={pages.setPage}
          className="ml-auto"
        />
      </div>
    </>
  )
}
