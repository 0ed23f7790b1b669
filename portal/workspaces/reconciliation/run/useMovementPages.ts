import { useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useState } from 'react'
import type { WorkspacePage, WorktableState } from '#core/api/bankAccountingRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { parseCurrencyCodes } from '../movements.ts'
import { type MovementsView, movementsQuery, type RunRef } from '../queries.ts'
import { emptyWorktableState, setColumnFilterText } from '../worktable/worktableState.ts'

const TYPING_PAUSE_MS = 200

/** Keeps the open view and the filters of each view, and fetches the matching page of movements. */
export function useMovementPages(run: RunRef, firstView: MovementsView) {
  const [view, setView] = useState(firstView)
  const [page, setPage] = useState(1)
  const [onlyPending, setOnlyPending] = useState(false)
  const [tables, setTables] = useState(() => ({
    banco: emptyWorktableState(),
    contabilidad: emptyWorktableState(),
    pendientes: emptyWorktableState(),
  }))
  const [sentTables, setSentTables] = useState(tables)

  useEffect(() => {
    if (sentTables === tables) return
    const timer = setTimeout(() => {
      setSentTables(tables)
      setPage(1)
    }, TYPING_PAUSE_MS)
    return () => clearTimeout(timer)
  }, [sentTables, tables])

  const tabla = JSON.stringify(sentTables[view])
  const query = useQuery(movementsQuery(run, { origen: view, tabla, pagina: page, solo_pendientes: onlyPending }))
  const { data, error, isFetching } = query
  const newestPage = isFetching || error ? undefined : data

  // If a decision has emptied the last page, go to the one before.
  const lastPage = Math.max(1, newestPage?.paginas ?? page)
  if (page > lastPage) setPage(lastPage)

  // Keep the latest information about the whole run while another page is loading or has failed.
  const [latest, setLatest] = useState<WorkspacePage>()
  if (newestPage && newestPage !== latest) setLatest(newestPage)

  // Take the currencies from the first response with rows, even if it comes from the cache. Later responses may be
  // filtered, and name only some of the currencies.
  const [currencies, setCurrencies] = useState<string[]>()
  const currentData = query.isPlaceholderData ? undefined : data
  if (currentData && !currencies) {
    const named = parseCurrencyCodes(currentData.workspace.valores?.moneda ?? [])
    if (named.length || currentData.filas.length) setCurrencies(named)
  }
  const currency = currencies?.length === 1 ? currencies[0] : undefined

  return {
    view,
    page,
    onlyPending,
    table: tables[view],
    response: error ? undefined : data,
    runInfo: latest?.workspace,
    /**
     * Formats one of the run's totals. The server sends them without a currency, so the currency of the movements is
     * used or, until those have loaded, that of the region.
     */
    formatTotal: (amount?: Units | null, fallback?: string) => formatMoney(amount, currency, fallback),
    isReadOnly: latest?.puede_conciliar === false,
    error: isFetching ? null : error,
    fetching: isFetching,
    /** Also true while a typed filter waits to be sent. */
    loading: isFetching || tables[view] !== sentTables[view],
    refetch: query.refetch,
    setPage,
    setTable: useCallback((table: WorktableState) => setTables((all) => ({ ...all, [view]: table })), [view]),
    showView(next: MovementsView) {
      setView(next)
      setPage(1)
    },
    /** Filters the pending movements by side. Fetches them immediately, without the delay for typed text. */
    filterPendingBy(origen: string) {
      const next = { ...tables, pendientes: setColumnFilterText(tables.pendientes, 'origen', origen) }
      setTables(next)
      setSentTables(next)
    },
    showOnlyPending(only: boolean) {
      setOnlyPending(only)
      setPage(1)
    },
  }
}

export type MovementPages = ReturnType<typeof useMovementPages>
/** Formats one of the run's totals. */
export type FormatRunTotal = MovementPages['formatTotal']
