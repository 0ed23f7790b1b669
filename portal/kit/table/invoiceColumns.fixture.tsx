/*
 * Defines sample invoice columns that between them use sorting, truncation, alignment, bars and
 * footers.
 */
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { PercentChangeChip } from '../page/PercentChangeChip.tsx'
import type { SampleInvoice } from '../samples.fixture.ts'
import type { Columns } from './columns.ts'

export const sumInvoiceTotals = (rows: SampleInvoice[]) => formatCents(rows.reduce((sum, { cents }) => sum + cents, 0))

/**
 * `rows` is used only for the total in the footer, as the cells get their row from the table. A
 * changed list needs a new call, or the total goes stale.
 */
export const invoiceColumns = (rows: SampleInvoice[]): Columns<SampleInvoice> => [
  {
    key: 'number',
    header: 'Comprobante',
    render: (row) => <span className="figures">{row.number}</span>,
    footer: 'Total',
  },
  { key: 'customer', header: 'Cliente', render: (row) => row.customer, sort: (row) => row.customer, truncate: 260 },
  { key: 'date', header: 'Fecha', render: (row) => formatDate(row.date), sort: (row) => row.date, tabular: true },
  { key: 'store', header: 'Comercio', render: (row) => row.store },
  { key: 'change', header: 'Variación', align: 'center', render: (row) => <PercentChangeChip v={row.change} /> },
  {
    key: 'cents',
    header: 'Importe',
    align: 'right',
    render: (row) => formatCents(row.cents),
    sort: (row) => row.cents,
    // Bars are scaled by absolute value: with 500 and -1000 cents, their lengths are 0.5 and 1.
    bar: (row) => row.cents,
    footer: sumInvoiceTotals(rows),
  },
]
