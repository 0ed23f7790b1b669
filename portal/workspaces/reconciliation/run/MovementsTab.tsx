import { joinFacts } from '#base/text.ts'
import type { WorkspacePage, WorktableState } from '#core/api/bankAccountingRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { Pager } from '#kit/lists/Pager.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { currenciesOf, currencyCodes, type Movements } from '../movements.ts'
import { mixedCurrencies } from '../totals.ts'
import { movementsText, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { BankWorktable } from '../worktable/BankWorktable.tsx'
import type { InWorkspace } from './useWorkspace.ts'

const NO_ROWS: Movements = []

/**
 * Returns the currencies in the server's totals. With a single page, they are those of its rows. Otherwise, they are
 * the values of the currency filter, which cover all pages.
 */
function summedCurrencies({ filas, paginas, workspace }: WorkspacePage, { valores }: WorktableState) {
  if ((paginas ?? 1) <= 1) return currenciesOf(filas)
  return currencyCodes(valores?.moneda?.length ? valores.moneda : (workspace.valores?.moneda ?? []))
}

/** Shows the movements of one side, or the pending ones of both, with totals and pages. */
export function MovementsTab({ workspace }: InWorkspace) {
  const t = useReconciliationTexts()
  const me = useCurrentUser()
  const { pages, selection } = workspace
  const { answer, error } = pages
  const rows = answer?.filas ?? NO_ROWS
  const [currency, another] = answer ? summedCurrencies(answer, pages.table) : []
  const money = (cents?: Cents) => formatCents(cents, currency)
  return (
    <>
      {pages.info || error ? (
        <BankWorktable
          preferenceKey={[me?.org, me?.username, workspace.run.tipo, pages.view].join(':')}
          rows={rows}
          total={answer?.total ?? 0}
          page={answer?.pagina}
          values={pages.info?.valores}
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
          {joinFacts(
            answer && movementsText(answer.total ?? 0, t),
            another
              ? mixedCurrencies(t)
              : joinFacts(
                  `${t.pair('Créditos', 'Credits')}: ${money(answer?.workspace.totales?.creditos)}`,
                  `${t.pair('Débitos', 'Debits')}: ${money(answer?.workspace.totales?.debitos)}`,
                ),
          )}
        </p>
        <Pager
          page={answer?.pagina ?? pages.page}
          pages={answer?.paginas ?? pages.page}
          busy={pages.loading}
          onPage={pages.setPage}
          className="ml-auto"
        />
      </div>
    </>
  )
}
