/*
 * Shows the trial balance of a company for a chosen period, with a search box and a switch for
 * grouping accounts. Only the dates reach the server; the search and the switch narrow the fetched
 * rows in the browser. The table receives the narrowed rows together with the whole report, from
 * which it takes its totals. Choosing a row stores its id, and the drawer opens for the matching
 * account.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { path, withQuery } from '#core/api/path.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { formatDate, formatDateRange } from '#locale/formatDates.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { createAccountFilter } from '../createAccountFilter.ts'
import { TableCard } from '../parts/BooksTable.tsx'
import { DownloadButton } from '../parts/DownloadButton.tsx'
import { FilterCard, PeriodFields } from '../parts/filters.tsx'
import { trialBalanceQuery } from '../queries.ts'
import { BalanceDrawer } from './BalanceDrawer.tsx'
import { TrialBalanceTable } from './TrialBalanceTable.tsx'

export function TrialBalanceTab({ sociedad }: { sociedad: string }) {
  const [typed, setTyped] = useState({ desde: '', hasta: '' })
  const [search, setSearch] = useState('')
  const [withGroups, setWithGroups] = useState(true)
  // Holds an id and not a row, so an open drawer picks up new figures when the report changes. The
  // setter goes straight to the table as `onOpen`: React keeps its identity stable, which lets the
  // memoized rows skip rendering.
  const [openId, setOpenId] = useState<string>()
  const query = useQuery(trialBalanceQuery(sociedad, typed))
  const report = dataUnlessFailed(query)
  // Grouping accounts are dropped first if the switch is off, then the search applies to what is
  // left. Before the report arrives, the list is empty.
  const rows = (report?.filas ?? [])
    .filter(({ imputable }) => imputable || withGroups)
    .filter(createAccountFilter(search))
  // Searches the full report and not `rows`, so typing in the search box does not close the
  // drawer. If a new period lacks the account, the drawer disappears, but the id stays and the
  // drawer returns when the account does.
  const opened = report?.filas.find(({ cuentaId }) => cuentaId === openId)

  // The download address carries the company and the dates but neither the search nor the switch,
  // though the button needs at least one visible row. Emptiness is judged by the narrowed rows
  // too, so a search without matches gets its own message. A search of only spaces counts as no
  // search when that message is chosen.
  return (
    <>
      <FilterCard
        end={
          report && (
            <>
              <Pill tone={report.cuadra ? 'ok' : 'bad'}>
                {report.cuadra ? 'Cuadra: el debe iguala al haber' : 'No cuadra'}
              </Pill>
              {rows[0] && (
                <DownloadButton file={withQuery(path`/ledger/sumas-saldos`, { sociedad, ...typed, formato: 'xlsx' })}>
                  Descargar Excel
                </DownloadButton>
              )}
            </>
          )
        }
      >
        <PeriodFields value={typed} applied={query.data} onChange={setTyped} />
        <Field label="Buscar cuenta" className="w-44 @max-xl:grow">
          <TextInput placeholder="Código o nombre…" value={search} onChange={setSearch} />
        </Field>
        <Checkbox
          label="Mostrar también las cuentas que agrupan"
          checked={withGroups}
          onChange={setWithGroups}
          className="pb-2"
        />
      </FilterCard>
      <PrintOnly text={joinWithDots(report && formatDateRange(report.desde, report.hasta), search)} />
      <TableCard>
        <Refreshing active={query.isPlaceholderData}>
          <ScreenState
            query={query}
            loading={<TableSkeleton cols={5} label="Calculando las sumas y saldos…" />}
            isEmpty={() => !rows.length}
            empty={
              search.trim()
                ? 'No hay cuentas que coincidan con esa búsqueda.'
                : `No hay movimientos entre el ${formatDate(report?.desde)} y el ${formatDate(report?.hasta)}.`
            }
          >
            {(found) => (
              <TrialBalanceTable report={found} rows={rows} searched={Boolean(search.trim())} onOpen={setOpenId} />
            )}
          </ScreenState>
        </Refreshing>
      </TableCard>
      {report && opened && (
        <BalanceDrawer sociedad={sociedad} row={opened} period={report} onClose={() => setOpenId(undefined)} />
      )}
    </>
  )
}
