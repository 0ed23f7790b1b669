/*
 * Shows the table in typical states, from empty to ten thousand rows. The variants share one
 * wrapper that creates the sample rows and puts the table in a card, and they differ only in the
 * props they pass through it.
 */
import { type ComponentProps, useMemo } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { alertDialog } from '../dialogs/confirmDialog.ts'
import { createSampleInvoices, type SampleInvoice } from '../samples.fixture.ts'
import { DataTable } from './DataTable.tsx'
import { invoiceColumns, sumInvoiceTotals } from './invoiceColumns.fixture.tsx'

/**
 * `props` are spread last, so a variant can replace the default columns, rows and keys as well as
 * add options.
 */
function Invoices({ count, ...props }: { count: number } & Partial<ComponentProps<typeof DataTable<SampleInvoice>>>) {
  const rows = useMemo(() => createSampleInvoices(count), [count])
  return (
    <Card className="overflow-hidden">
      <DataTable columns={invoiceColumns(rows)} rows={rows} rowKey={(row) => row.number} {...props} />
    </Card>
  )
}

export const ClickableRows = () => <Invoices count={5} onRowClick={(row) => alertDialog(row.customer, row.number)} />
export const CompactGroups = () => (
  <Invoices
    count={6}
    density="compacta"
    group={{ by: (row) => row.store, subtotal: (rows) => ({ cents: sumInvoiceTotals(rows) }) }}
  />
)
export const TenThousandRows = () => <Invoices count={10_000} label="Comprobantes" sticky stickyFirst maxHeight={320} />
/**
 * With a single record, the line that reports loading is directly below it and in view.
 */
export const LoadingMoreRows = () => <Invoices count={1} density="amplia" loadingMore />
export const Empty = () => <Invoices count={0} empty="No hay comprobantes en este período." />
