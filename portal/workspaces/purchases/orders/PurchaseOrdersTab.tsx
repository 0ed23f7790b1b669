import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { PURCHASE_ORDER_STATES } from '../labels.ts'
import {
  BalanceText,
  createMoneyColumn,
  createOrderNumberColumn,
  createSupplierColumn,
  DATE_COLUMN,
  StatePill,
  SUPPLIER_COLUMN,
} from '../parts/cells.tsx'
import { ListTab, type ListTabConfig } from '../parts/ListTab.tsx'
import { OrderTable } from '../parts/OrderTable.tsx'
import type { TabProps } from '../parts/tabProps.ts'
import { purchaseOrdersQuery } from '../queries.ts'
import type { PurchaseOrder } from '../records.ts'
import { PurchaseOrderForm } from './PurchaseOrderForm.tsx'
import { PURCHASE_ORDER_STEPS } from './purchaseOrderSteps.ts'

const searchedFields = ({ numero, proveedorNombre, depositoNombre, estado }: PurchaseOrder) => [
  numero,
  proveedorNombre,
  depositoNombre,
  PURCHASE_ORDER_STATES[estado]?.label,
]

const renderState = ({ estado }: PurchaseOrder) => <StatePill states={PURCHASE_ORDER_STATES} state={estado} />
const STATE_COLUMN = { key: 'state', header: 'Estado', render: renderState }

const COLUMNS: Columns<PurchaseOrder> = [
  createOrderNumberColumn('OC'),
  DATE_COLUMN,
  SUPPLIER_COLUMN,
  { key: 'warehouse', header: 'Depósito', truncate: 180, render: ({ depositoNombre }) => depositoNombre },
  STATE_COLUMN,
  createMoneyColumn('Total', 'totalCentavos'),
  {
    key: 'balance',
    header: 'Saldo',
    align: 'right',
    render: ({ saldoCentavos, moneda }) => <BalanceText cents={saldoCentavos} currency={moneda} />,
  },
]

const ORDER_COLUMN = createSupplierColumn(({ numero, fecha, depositoNombre }: PurchaseOrder) =>
  joinWithDots(`OC #${numero}`, formatDate(fecha), depositoNombre),
)

const FEWER_COLUMNS: Columns<PurchaseOrder> = [
  ORDER_COLUMN,
  STATE_COLUMN,
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: ({ totalCentavos, saldoCentavos, moneda }) => (
      <TwoLineCell secondLine={`Saldo ${centsToMoney(saldoCentavos, moneda)}`}>
        {centsToMoney(totalCentavos, moneda)}
      </TwoLineCell>
    ),
  },
]

const NARROW_COLUMNS: Columns<PurchaseOrder> = [
  ORDER_COLUMN,
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (order) => (
      <TwoLineCell secondLine={renderState(order)}>{centsToMoney(order.totalCentavos, order.moneda)}</TwoLineCell>
    ),
  },
]

const ORDERS_TAB: ListTabConfig<PurchaseOrder> = {
  title: 'Órdenes de compra',
  description: (count) => pluralize(count, 'orden', 'órdenes'),
  empty: 'Todavía no hay órdenes de compra.',
  notFound: 'No hay órdenes para esa búsqueda.',
  searchedFields,
  Form: PurchaseOrderForm,
}

export function PurchaseOrdersTab(tab: TabProps) {
  const query = useQuery(purchaseOrdersQuery)
  return (
    <ListTab config={ORDERS_TAB} tab={tab} query={query}>
      {(orders) => (
        <OrderTable
          label="Órdenes de compra"
          rows={orders}
          columns={COLUMNS}
          fewerColumns={FEWER_COLUMNS}
          steps={PURCHASE_ORDER_STEPS.toReversed()}
          writes={tab.writes}
          narrowColumns={NARROW_COLUMNS}
          onOpen={(id) => tab.onOpen({ kind: 'order', id })}
        />
      )}
    </ListTab>
  )
}
