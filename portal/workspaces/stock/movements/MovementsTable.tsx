import { joinWithDots } from '#base/text.ts'
import type { Columns } from '#kit/table/columns.ts'
import { formatRecordedDay } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { StockMovement } from '../../shared/inventory/records.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { formatSignedQuantity, MOVEMENT_TYPE_LABELS, MovementPill } from './movementLabels.tsx'

const renderQuantity = (movement: StockMovement) => (
  <span className={`font-semibold ${movement.cantidad < 0 ? 'text-bad' : 'text-ok'}`}>
    {formatSignedQuantity(movement)}
  </span>
)

const renderProduct = ({ sku, productoNombre }: StockMovement) => (
  <span className="wrap-anywhere font-semibold">
    <span className="mr-1 font-medium text-caption text-muted">{sku}</span> {productoNombre}
  </span>
)

const COLUMNS: Columns<StockMovement> = [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatRecordedDay(fecha) },
  { key: 'type', header: 'Tipo', render: (movement) => <MovementPill movement={movement} /> },
  { key: 'product', header: 'Producto', render: renderProduct },
  { key: 'warehouse', header: 'Depósito', render: ({ depositoNombre }) => depositoNombre },
  { key: 'quantity', header: 'Cantidad', align: 'right', render: renderQuantity },
  { key: 'reference', header: 'Referencia', truncate: 240, render: ({ referencia }) => referencia || MISSING },
]

const NARROW_COLUMNS: Columns<StockMovement> = [
  {
    key: 'product',
    header: 'Producto',
    render: (movement) => (
      <TwoLineCell secondLine={joinWithDots(MOVEMENT_TYPE_LABELS[movement.tipo], movement.depositoNombre)}>
        {renderProduct(movement)}
      </TwoLineCell>
    ),
  },
  {
    key: 'quantity',
    header: 'Cantidad',
    align: 'right',
    render: (movement) => (
      <TwoLineCell secondLine={formatRecordedDay(movement.fecha)}>{renderQuantity(movement)}</TwoLineCell>
    ),
  },
]

export function MovementsTable({ movements, onOpen }: { movements: StockMovement[]; onOpen: (id: string) => void }) {
  return (
    <RecordTable
      label="Movimientos"
      rows={movements}
      columns={COLUMNS}
      narrowColumns={NARROW_COLUMNS}
      narrowUnder={1100}
      onOpen={onOpen}
    />
  )
}
