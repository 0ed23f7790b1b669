import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { RecoveredWork } from '../../shared/forms/RecoveredWork.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { JournalEntryEditor } from '../editor/JournalEntryEditor.tsx'
import { createEntryRecovery } from '../editor/recovery.ts'
import { TableCard } from '../parts/BooksTable.tsx'
import { BarNotice, QueryFailure } from '../parts/notices.tsx'
import { booksSummaryQuery, chartOfAccountsQuery, FIGURES_STAY_FRESH_MS } from '../queries.ts'
import { EntriesTable } from './EntriesTable.tsx'
import { JournalEntryDetail } from './JournalEntryDetail.tsx'
import { useEntryActions } from './useEntryActions.ts'

const NO_ACCOUNTS: LedgerAccount[] = []

type Props = { sociedad: string; puedeEditar: boolean; hayPlan: boolean }

export function JournalEntriesList({ sociedad, puedeEditar, hayPlan }: Props) {
  const [estado, setEstado] = useState('')
  const [search, setSearch] = useState('')
  const [openId, setOpenId] = useState<string>()
  const actions = useEntryActions(sociedad)
  const { writes, editor } = actions
  const summary = useQuery(booksSummaryQuery(sociedad))
  const chart = useQuery({ ...chartOfAccountsQuery(sociedad), enabled: hayPlan })
  const q = search.trim()
  const list = usePagedList({
    queryKey: ['libros', sociedad, 'asientos', estado, q],
    fetchPage: (pagina) => ledgerApi.asientos(sociedad, { estado, q, pagina }),
    parsePage: ({ items, total, paginas }) => ({ rows: items, total, pages: paginas }),
    keyOf: ({ id }) => id,
    staleTime: FIGURES_STAY_FRESH_MS,
  })
  const nothingYet =
    hayPlan || !summary.data
      ? 'Todavía no hay asientos. Cargá el primero o pedíselo al asistente.'
      : 'Primero armá el plan de cuentas desde el Resumen.'

  return (
    <>
      <BarNotice>
        <WriteResultAlert writes={writes} />
      </BarNotice>
      {puedeEditar && <RecoveredWork kind={createEntryRecovery(sociedad)} onContinue={actions.resume} />}
      <div className="flex flex-wrap items-center gap-2 print:hidden">
        <Select
          aria-label="Estado"
          value={estado}
          onChange={({ target }) => setEstado(target.value)}
          className="field h-8 w-42 rounded-compact text-compact"
        >
          <option value="">Todos los estados</option>
          <option value="borrador">Borradores</option>
          <option value="contabilizado">Contabilizados</option>
          <option value="anulado">Anulados</option>
        </Select>
        <SearchBox label="Buscar por concepto" value={search} onChange={setSearch} className="w-40 grow @xl:max-w-72" />
        {puedeEditar && (
          <span className="ml-auto" title={hayPlan ? undefined : 'Primero armá el plan de cuentas'}>
            {/* Wait for the accounts. Otherwise a code that the user types immediately would not be found. */}
            <ActionButton type="button" variant="dark" disabled={!hayPlan || chart.isPending} onClick={actions.create}>
              <PlusIcon />
              Nuevo asiento
            </ActionButton>
          </span>
        )}
      </div>
      <TableCard>
        <Refreshing active={list.isPlaceholderData}>
          <ScreenState
            query={list}
            loading={<TableSkeleton rows={7} cols={5} label="Cargando los asientos…" />}
            empty={estado || search ? 'No hay asientos con ese filtro.' : nothingYet}
          >
            {() => (
              <>
                <EntriesTable entries={list.rows} actions={puedeEditar ? actions : undefined} onOpen={setOpenId} />
                <InfiniteScrollFooter {...list.footer} noun="asientos" />
              </>
            )}
          </ScreenState>
        </Refreshing>
      </TableCard>
      {openId && (
        <JournalEntryDetail
          sociedad={sociedad}
          id={openId}
          onClose={() => setOpenId(undefined)}
          onAbrirOtro={setOpenId}
          reversal={puedeEditar ? actions : undefined}
        />
      )}
      {editor && (
        <JournalEntryEditor
          sociedad={sociedad}
          cuentas={chart.data ?? NO_ACCOUNTS}
          asiento={editor.draft}
          typed={editor.typed}
          notice={<QueryFailure query={chart} lead="No pudimos cargar el plan de cuentas." />}
          onClose={actions.closeEditor}
          onSaved={actions.handleSaved}
        />
      )}
    </>
  )
}
