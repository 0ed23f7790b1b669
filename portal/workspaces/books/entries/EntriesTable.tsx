import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { EntrySummary } from '#core/api/ledgerRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { entryKindLabels, formatBookAmount } from '../booksLabels.ts'
import { EntryStateBadge } from '../parts/badges.tsx'
import { RowAction, RowActions } from '../parts/RowActions.tsx'
import { canBeReversed, type EntryActions } from './useEntryActions.ts'

/**
 * The width from which all columns are shown. In a narrower table, the buttons would leave the description one word per
 * line.
 */
const ALL_COLUMNS_PX = 880

const kindLabelUnlessManual = ({ tipo }: EntrySummary) => tipo !== 'manual' && entryKindLabels[tipo]

function EntryButtons({ entry, actions }: { entry: EntrySummary; actions: EntryActions }) {
  const renderAction = (name: string, run: (entry: EntrySummary) => unknown, danger = false) => (
    <RowAction danger={danger} disabled={actions.disabled} onClick={() => run(entry)}>
      {name}
    </RowAction>
  )
  return (
    <RowActions>
      {entry.estado === 'borrador' && (
        <>
          {renderAction('Editar', actions.edit)}
          {renderAction('Contabilizar', actions.post)}
          {renderAction('Descartar', actions.discard, true)}
        </>
      )}
      {canBeReversed(entry) && renderAction('Anular', actions.reverse)}
    </RowActions>
  )
}

const COLUMNS: Columns<EntrySummary> = [
  { key: 'numero', header: 'N.º', align: 'right', render: ({ numero }) => numero ?? MISSING },
  { key: 'fecha', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
  {
    key: 'glosa',
    header: 'Concepto',
    render: (entry) => (
      <span className="wrap-anywhere">
        {entry.glosa}{' '}
        <span className="ml-1 whitespace-nowrap text-caption text-muted">{kindLabelUnlessManual(entry)}</span>
      </span>
    ),
  },
  { key: 'estado', header: 'Estado', render: ({ estado }) => <EntryStateBadge estado={estado} /> },
  { key: 'importe', header: 'Importe', align: 'right', render: ({ totalCentavos }) => formatBookAmount(totalCentavos) },
]

/** `actions` is undefined for users who may only read. */
type Props = { entries: EntrySummary[]; actions?: EntryActions; onOpen: (id: string) => void }

export function EntriesTable({ entries, actions, onOpen }: Props) {
  const [box, width] = useElementWidth()
  const renderActions = (entry: EntrySummary) => actions && <EntryButtons entry={entry} actions={actions} />
  const actionsColumn = { key: 'acciones', header: <span className="sr-only">Acciones</span>, render: renderActions }
  const narrowColumns: Columns<EntrySummary> = [
    {
      key: 'glosa',
      header: 'Concepto',
      render: (entry) => (
        <div className="grid grid-cols-[minmax(0,1fr)_auto] gap-x-3 gap-y-1.5">
          <div className="wrap-anywhere">
            <TwoLineCell
              secondLine={joinWithDots(
                entry.numero && `N.º ${entry.numero}`,
                formatDate(entry.fecha),
                kindLabelUnlessManual(entry),
              )}
            >
              {entry.glosa}
            </TwoLineCell>
          </div>
          <span className="figures font-semibold">{formatBookAmount(entry.totalCentavos)}</span>
          <div className="col-span-2 flex flex-wrap items-center gap-2">
            <EntryStateBadge estado={entry.estado} />
            <div className="-mr-2 ml-auto">{renderActions(entry)}</div>
          </div>
        </div>
      ),
    },
  ]
  const wideColumns = actions ? [...COLUMNS, actionsColumn] : COLUMNS
  return (
    <div ref={box}>
      <DataTable
        label="Asientos"
        rows={entries}
        columns={width < ALL_COLUMNS_PX ? narrowColumns : wideColumns}
        rowKey={({ id }) => id}
        onRowClick={({ id }) => onOpen(id)}
      />
    </div>
  )
}
