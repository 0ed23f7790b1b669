import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { RecordTable } from '../../shared/page/RecordTable.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { allocationLabel, SUPPLIER_PAYMENT_METHODS } from '../labels.ts'
import { createMoneyColumn, createSupplierColumn, DATE_COLUMN, SUPPLIER_COLUMN } from '../parts/cells.tsx'
import { ListTab, type ListTabConfig } from '../parts/ListTab.tsx'
import type { TabProps } from '../parts/tabProps.ts'
import { paymentsQuery } from '../queries.ts'
import type { SupplierPayment } from '../records.ts'
import { PaymentForm } from './PaymentForm.tsx'

const methodLabel = ({ medio }: SupplierPayment) => SUPPLIER_PAYMENT_METHODS[medio]

const searchedFields = (payment: SupplierPayment) => [
  payment.proveedorNombre,
  allocationLabel(payment),
  payment.referencia,
  methodLabel(payment),
]

const COLUMNS: Columns<SupplierPayment> = [
  DATE_COLUMN,
  SUPPLIER_COLUMN,
  {
    key: 'order',
    header: 'OC',
    render: (payment) => <span className="whitespace-nowrap">{allocationLabel(payment)}</span>,
  },
  { key: 'method', header: 'Medio', truncate: 140, render: methodLabel },
  createMoneyColumn('Importe', 'montoCentavos'),
  { key: 'reference', header: 'Referencia', truncate: 240, render: ({ referencia }) => referencia || MISSING },
]

const NARROW_COLUMNS: Columns<SupplierPayment> = [
  createSupplierColumn((payment: SupplierPayment) => joinWithDots(formatDate(payment.fecha), allocationLabel(payment))),
  createMoneyColumn('Importe', 'montoCentavos'),
]

const PAYMENTS_TAB: ListTabConfig<SupplierPayment> = {
  title: 'Pagos realizados',
  description: (count) => pluralize(count, 'pago', 'pagos'),
  empty: 'Todavía no hay pagos registrados.',
  notFound: 'No hay pagos para esa búsqueda.',
  searchedFields,
  Form: PaymentForm,
}

export function PaymentsTab(tab: TabProps) {
  const query = useQuery(paymentsQuery)
  return (
    <ListTab config={PAYMENTS_TAB} tab={tab} query={query}>
      {(payments) => (
        <RecordTable
          label="Pagos"
          rows={payments}
          columns={COLUMNS}
          narrowColumns={NARROW_COLUMNS}
          narrowUnder={1120}
          onOpen={(id) => tab.onOpen({ kind: 'payment', id })}
        />
      )}
    </ListTab>
  )
}
