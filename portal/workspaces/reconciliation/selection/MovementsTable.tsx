import { joinWithDots } from '#base/text.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import type { ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { CellWithActions, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import {
  formatCredit,
  formatDebit,
  formatMovementAmount,
  type Movements,
  movementKeys,
  type SideLabels,
  toggleMovement,
  worktableRowKey,
} from '../movements.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { columnLabels } from '../worktable/columns.ts'

type Column = DataTableColumn<ReconciliationMovement>

type Props = {
  rows: Movements
  labels: SideLabels
  selected?: Movements
  onSelect?: (rows: Movements) => void
  onRemove?: (row: ReconciliationMovement) => void
  disabled?: boolean
}

export function MovementsTable({ rows, labels, selected = [], onSelect, onRemove, disabled }: Props) {
  const t = useReconciliationTexts()
  const names = columnLabels(t)
  const narrow = useMediaQuery('(width < 700px)')
  const chosen = movementKeys(selected)
  const all = rows.length > 0 && rows.every((row) => chosen.has(worktableRowKey(row)))

  const checkboxColumn: Column | undefined = onSelect && {
    key: 'tick',
    header: (
      <Checkbox
        aria-label={t.pair('Seleccionar todos los movimientos', 'Select all transactions')}
        checked={all}
        mixed={!all && chosen.size > 0}
        disabled={disabled}
        onChange={() => onSelect(all ? [] : rows)}
      />
    ),
    render: (row) => (
      <Checkbox
        aria-label={`${t.pair('Seleccionar', 'Select')} ${row.concepto}`}
        checked={chosen.has(worktableRowKey(row))}
        disabled={disabled}
        onChange={() => onSelect(toggleMovement(selected, row))}
      />
    ),
  }
  const renderRemoveButton = (row: ReconciliationMovement) => (
    <ActionButton
      type="button"
      size="sm"
      variant="ghost"
      aria-label={`${t.pair('Quitar', 'Remove')} ${row.concepto}`}
      disabled={disabled}
      onClick={() => onRemove?.(row)}
      className={narrow ? '-mr-2.5' : undefined}
    >
      {t.pair('Quitar', 'Remove')}
    </ActionButton>
  )
  const removeColumn: Column | undefined = onRemove && {
    key: 'remove',
    align: 'right',
    header: <span className="sr-only">{t.pair('Acciones', 'Actions')}</span>,
    render: renderRemoveButton,
  }
  const wideColumns: Column[] = [
    { key: 'origen', header: names.origen, truncate: 150, render: ({ lado }) => labels[lado] },
    { key: 'fecha', header: names.fecha, tabular: true, render: ({ fecha }) => formatDate(fecha) },
    {
      key: 'concepto',
      header: names.concepto,
      render: ({ concepto, referencia }) => (
        <div className="wrap-anywhere min-w-44">
          <TwoLineCell secondLine={referencia}>{concepto}</TwoLineCell>
        </div>
      ),
    },
    { key: 'credito', header: names.credito, align: 'right', render: formatCredit },
    { key: 'debito', header: names.debito, align: 'right', render: formatDebit },
  ]
  const narrowColumns: Column[] = [
    {
      key: 'concepto',
      header: names.concepto,
      render: ({ concepto, referencia, fecha, lado }) => (
        <div className="wrap-anywhere">
          <TwoLineCell secondLine={joinWithDots(formatDate(fecha), labels[lado], referencia)}>{concepto}</TwoLineCell>
        </div>
      ),
    },
    {
      key: 'importe',
      header: `${names.credito} / ${names.debito}`,
      align: 'right',
      render: (row) => (
        <CellWithActions actions={onRemove && renderRemoveButton(row)}>
          <div>
            <TwoLineCell secondLine={row.importe_centavos < 0 ? names.debito : names.credito}>
              {formatMovementAmount(Math.abs(row.importe_centavos), row)}
            </TwoLineCell>
          </div>
        </CellWithActions>
      ),
    },
  ]
  return (
    <DataTable
      sticky
      label={t.pair('Detalle de movimientos', 'Transaction details')}
      maxHeight="50dvh"
      columns={(narrow ? [checkboxColumn, ...narrowColumns] : [checkboxColumn, ...wideColumns, removeColumn]).filter(
        (column) => column !== undefined,
      )}
      rows={rows}
      rowKey={worktableRowKey}
      className="rounded-control border border-line"
    />
  )
}
