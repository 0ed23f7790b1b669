/*
 * Shows the ledger of one account, page by page, for a period the user can change. The account and
 * period form the query key, so changing either starts another list. `usePagedList` gathers the
 * loaded movements, while `ScreenState` supplies the ledger with its totals, and `LedgerView`
 * receives both. Clicking a movement calls `openEntry`, which makes `entryDetail` appear below the
 * table. Nothing is fetched for the ledger until an account is chosen.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { BookPeriod, FiscalYear } from '#core/api/ledgerRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { currentYearRange, localToday } from '../booksLabels.ts'
import { AccountPicker } from '../parts/AccountPicker.tsx'
import { TableCard } from '../parts/BooksTable.tsx'
import { FilterCard, PeriodFields } from '../parts/filters.tsx'
import { QueryFailure } from '../parts/notices.tsx'
import { chartOfAccountsQuery, FIGURES_STAY_FRESH_MS, fetchLedger } from '../queries.ts'
import { LedgerView } from './LedgerView.tsx'
import { useEntryDetailDialog } from './useEntryDetailDialog.tsx'

/** Returns the initial period. Like the other reports, it starts with the current fiscal year. */
function initialPeriod(years: FiscalYear[] = []): BookPeriod {
  // Both ends count as part of the year: one that runs from 1 July to 30 June still matches on 30
  // June. If several years match, the first in the list wins.
  const today = localToday()
  const year = years.find(({ desde, hasta }) => desde <= today && today <= hasta)
  // When no fiscal year contains today, or the years have not been passed in yet, the start comes
  // from `currentYearRange`. The empty `hasta` leaves the end open.
  return { desde: (year ?? currentYearRange()).desde, hasta: '' }
}

export function GeneralLedgerTab({ sociedad, ejercicios }: { sociedad: string; ejercicios?: FiscalYear[] }) {
  const chart = useQuery(chartOfAccountsQuery(sociedad))
  const [account, setAccount] = useState('')
  // Stays undefined until the user edits the dates. The default is worked out on each render, so
  // it follows `ejercicios` if they arrive after the first one. Keeping the default in state would
  // freeze the value from the first render.
  const [typed, setPeriod] = useState<BookPeriod>()
  const period = typed ?? initialPeriod(ejercicios)
  const { desde, hasta } = period
  const { openEntry, entryDetail } = useEntryDetailDialog(sociedad)
  // The key must hold whatever changes the answer of `fetchLedger`. A filter added to the request
  // but not to this key would show cached rows from another filter.
  const list = usePagedList({
    queryKey: ['libros', sociedad, 'mayor', account, desde, hasta],
    fetchPage: (page) => fetchLedger(sociedad, account, period, page),
    parsePage: ({ filas, total, paginas }) => ({ rows: filas, total, pages: paginas }),
    // Two lines of the same entry may be identical, so only their position is a unique key.
    keyOf: (_, position) => position,
    enabled: Boolean(account),
    staleTime: FIGURES_STAY_FRESH_MS,
  })

  // The printed line leaves out a date that is empty, so the default period prints only "Desde el
  // …", and two empty dates print "Todas las fechas". The entry detail sits outside the list, so a
  // reload of the movements does not unmount it.
  return (
    <>
      <FilterCard>
        <Field label="Cuenta" className="max-w-96 grow basis-60">
          <AccountPicker
            cuentas={chart.data ?? []}
            value={account}
            onChange={setAccount}
            etiqueta="Cuenta del mayor"
            soloImputables={false}
          />
        </Field>
        <PeriodFields value={period} onChange={setPeriod} />
      </FilterCard>
      {account && (
        <PrintOnly
          text={
            joinWithDots(desde && `Desde el ${formatDate(desde)}`, hasta && `Hasta el ${formatDate(hasta)}`) ||
            'Todas las fechas'
          }
        />
      )}
      <QueryFailure query={chart} lead="No pudimos cargar el plan de cuentas." />
      {account ? (
        <TableCard>
          <Refreshing active={list.isPlaceholderData}>
            <ScreenState query={list} loading={<TableSkeleton rows={6} cols={5} label="Cargando el mayor…" />}>
              {(ledger) => (
                <LedgerView
                  // The key scrolls back to the first line when the user chooses another account or period.
                  key={`${account} ${desde} ${hasta}`}
                  ledger={ledger}
                  movements={list.rows}
                  footer={<InfiniteScrollFooter {...list.footer} noun="movimientos" />}
                  onOpen={openEntry}
                />
              )}
            </ScreenState>
          </Refreshing>
        </TableCard>
      ) : (
        <Card>
          <EmptyState>Elegí una cuenta para ver su mayor.</EmptyState>
        </Card>
      )}
      {entryDetail}
    </>
  )
}
