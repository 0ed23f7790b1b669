import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { DecisionHistoryEntry } from '#core/api/bankAccountingRecords.ts'
import { Pager } from '#kit/lists/Pager.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { decisionHistoryQuery } from '../queries.ts'
import { DialogPage } from '../run/DialogPage.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { authorName, groupNumberText } from './groupLabels.ts'

function HistoryEntry({ change }: { change: DecisionHistoryEntry }) {
  const t = useReconciliationTexts()
  const names = new Map([
    ['conciliar', t.pair('Conciliación creada', 'Reconciliation created')],
    ['conciliar_manual', t.pair('Conciliación manual guardada', 'Manual reconciliation saved')],
    ['editar_titulo', t.pair('Título actualizado', 'Title updated')],
    ['desconciliar_parcial', t.pair('Movimientos desconciliados', 'Transactions unreconciled')],
    ['deshacer', t.pair('Conciliación deshecha', 'Reconciliation undone')],
    ['confirmar', t.pair('Coincidencia confirmada', 'Match confirmed')],
  ])
  const subject = change.titulo || (change.numero != null && groupNumberText(change, t))
  return (
    <li className="wrap-anywhere py-2.5 first:pt-0 last:pb-0">
      <p className="font-semibold">
        {names.get(change.accion) ?? t.pair('Conciliación actualizada', 'Reconciliation updated')}
      </p>
      <p className="text-muted text-note">
        {joinWithDots(subject, authorName(change, t), formatDateTime(change.created_at))}
      </p>
    </li>
  )
}

export function ChangeHistoryView({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const [requestedPage, setRequestedPage] = useState(1)
  const query = useQuery(decisionHistoryQuery(workspace.run, requestedPage))
  const page = query.data?.historial_pagina ?? 1
  const pager = (
    <Pager page={page} pages={query.data?.historial_paginas} busy={query.isFetching} onPage={setRequestedPage} />
  )
  return (
    <DialogPage workspace={workspace} footer={pager} page={page}>
      <ScreenState
        query={query}
        loading={<TableSkeleton compact rows={4} cols={3} label={t.pair('Cargando historial…', 'Loading history…')} />}
        empty={t.pair('Todavía no hay cambios registrados.', 'No changes have been recorded yet.')}
        isEmpty={({ historial_decisiones }) => !historial_decisiones?.length}
      >
        {({ historial_decisiones }) => (
          <Refreshing active={query.isFetching}>
            <ol className="divide-y divide-line">
              {historial_decisiones?.map((change, index) => (
                <HistoryEntry key={index} change={change} />
              ))}
            </ol>
          </Refreshing>
        )}
      </ScreenState>
    </DialogPage>
  )
}
