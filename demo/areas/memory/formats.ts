/*
 * Builds two sample report formats, each pairing a function that computes a preview table from the
 * demo company's records with text that is shown as its code. The table functions run only when
 * someone calls them with a scope and a version, so creating the list reads no company records.
 * One column list feeds both the table and the code text of a format, which keeps the headings in
 * the two equal.
 */
import { formatDate } from '#locale/formatDates.ts'
import { companyOf } from '../../company/company.ts'
import { owedCentsPerInvoice, supplierBalance } from '../../company/trade/calculations.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { filterTradePurchases } from '../purchases/filterTradePurchases.ts'
import type { StoredFormat } from './records.ts'

/**
 * The order is fixed by the rows in `overdueInvoices`, and version 1 ends after the fifth name, so
 * a column inserted earlier would shift both.
 */
const OVERDUE_COLUMNS = ['Cliente', 'Saldo', 'Vence', 'Comprobante', 'Total', 'CUIT', 'Provincia']
/** The first version had no columns about the customer. */
const overdueColumns = (version: number) => OVERDUE_COLUMNS.slice(0, version > 1 ? undefined : 5)

const tradeOf = ({ demo, session }: Scope) =>
  companyOf(requirePermission(session, 'ver_facturacion').organization, demo).trade

function overdueInvoices(scope: Scope, version: number) {
  const columnas = overdueColumns(version)
  // Dates compare as text, so an invoice due today is not overdue yet. The sort uses the amount
  // still owed, not the invoice total.
  const filas = [...owedCentsPerInvoice(tradeOf(scope).invoices)]
    .filter(([invoice]) => scope.matches(invoice) && invoice.currency === 'ARS' && invoice.due < scope.today)
    .sort(([, a], [, b]) => b - a)
    .map(([invoice, cents]) => [
      invoice.customer.name,
      centsToUnits(cents),
      formatDate(invoice.due),
      formatVoucherNumber(invoice),
      centsToUnits(invoice.totalCents),
      invoice.customer.taxId,
      invoice.customer.province,
    ])
  // Rows are built in full and then cut to the headings: five cells in version 1, seven in version
  // 2.
  return { columnas, filas: filas.map((row) => row.slice(0, columnas.length)) }
}

const SUPPLIER_COLUMNS = ['Proveedor', 'Saldo en pesos', 'Saldo en dólares']

function supplierBalances(scope: Scope) {
  // Called just for its permission check, ahead of reading the purchases.
  requirePermission(scope.session, 'ver_facturacion')
  const trade = filterTradePurchases(scope)
  // The currencies follow the order of `SUPPLIER_COLUMNS`: pesos, then dollars.
  const filas = trade.suppliers.map((supplier) => [
    supplier.name,
    ...(['ARS', 'USD'] as const).map((currency) => centsToUnits(supplierBalance(trade, supplier, currency))),
  ])
  return { columnas: SUPPLIER_COLUMNS, filas }
}

const createFormatCode = (rows: string, columns: string[]) =>
  `hoja({\n  filas: ${rows},\n  columnas: [\n${columns.map((name) => `    '${name}',\n`).join('')}  ],\n})`

export const sampleFormats = (): StoredFormat[] => [
  {
    alcance: 'usuario',
    nombre: 'facturas-vencidas',
    descripcion: 'Facturas vencidas en pesos',
    formato: 'xlsx',
    version: 2,
    ejecuciones: 12,
    activo: true,
    table: overdueInvoices,
    versions: [1, 2].map((version) =>
      createFormatCode("facturas({ vencidas: true, moneda: 'ARS' })", overdueColumns(version)),
    ),
  },
  {
    alcance: 'empresa',
    nombre: 'saldos-proveedores',
    descripcion: 'Saldos de proveedores',
    formato: 'pdf',
    version: 1,
    ejecuciones: 1,
    activo: true,
    table: supplierBalances,
    versions: [createFormatCode('proveedores()', SUPPLIER_COLUMNS)],
    idle: { days: 240, archived: false },
  },
]
