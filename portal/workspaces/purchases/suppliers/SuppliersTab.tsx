/*
 * Shows the supplier list with peso and dollar balances. `ListTab` receives the query, the texts,
 * the searched fields and the form for a new supplier, and hands the suppliers to show to the
 * function below it. That function sorts them by balance and renders a table with a wide and a
 * narrow set of columns. Clicking a row asks the page to open that supplier.
 */
import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import type { Columns } from '#kit/table/columns.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { BalanceText } from '../parts/cells.tsx'
import { ListTab, type ListTabConfig } from '../parts/ListTab.tsx'
import type { TabProps } from '../parts/tabProps.ts'
import { suppliersQuery } from '../queries.ts'
import type { Supplier } from '../records.ts'
import { SupplierForm } from './SupplierForm.tsx'

/**
 * Optional fields may be undefined in this array, so whatever searches it has to cope with gaps.
 */
const searchedFields = ({ nombre, cuit, email, telefono }: Supplier) => [nombre, cuit, email, telefono]

/** Returns the sum of pesos and dollars. It is only good for sorting and must never be shown. */
const balanceForSorting = (supplier: Supplier) => supplier.saldoArsCentavos + supplier.saldoUsdCentavos || 0

const renderName = ({ nombre }: Supplier) => <p className="wrap-anywhere min-w-28 font-semibold">{nombre}</p>
const renderBalanceInPesos = (supplier: Supplier) => <BalanceText cents={supplier.saldoArsCentavos} currency="ARS" />
const renderBalanceInDollars = (supplier: Supplier) => <BalanceText cents={supplier.saldoUsdCentavos} currency="USD" />

/**
 * The wide layout gives each currency its own column, because the two balances are never converted
 * into each other.
 */
const COLUMNS: Columns<Supplier> = [
  { key: 'name', header: 'Proveedor', render: renderName },
  {
    key: 'taxId',
    header: 'CUIT',
    tabular: true,
    // `||` rather than `??`, so that an empty CUIT also shows the placeholder.
    render: ({ cuit }) => <span className="whitespace-nowrap">{cuit || MISSING}</span>,
  },
  {
    key: 'contact',
    header: 'Contacto',
    truncate: 400,
    // Falls back to the placeholder only if the joined text is empty, which means that neither
    // contact field has a value.
    render: ({ email, telefono }) => joinWithDots(email, telefono) || MISSING,
  },
  { key: 'pesos', header: 'Saldo ARS', align: 'right', render: renderBalanceInPesos },
  { key: 'dollars', header: 'Saldo USD', align: 'right', render: renderBalanceInDollars },
]

/**
 * Folds the same data into two columns: the CUIT moves below the name and dollars below pesos. The
 * contact is left out here and remains visible in the drawer.
 */
const NARROW_COLUMNS: Columns<Supplier> = [
  {
    key: 'name',
    header: 'Proveedor',
    render: (supplier) => <TwoLineCell secondLine={supplier.cuit}>{renderName(supplier)}</TwoLineCell>,
  },
  {
    key: 'balances',
    header: 'Saldo',
    align: 'right',
    render: (supplier) => (
      <TwoLineCell secondLine={renderBalanceInDollars(supplier)}>{renderBalanceInPesos(supplier)}</TwoLineCell>
    ),
  },
]

const SUPPLIERS_TAB: ListTabConfig<Supplier> = {
  title: 'Cuenta corriente de proveedores',
  description: 'Pesos y dólares se llevan en saldos separados, sin conversiones automáticas.',
  empty: 'Todavía no hay proveedores cargados.',
  notFound: 'No hay proveedores para esa búsqueda.',
  searchedFields,
  Form: SupplierForm,
}

/**
 * Sorts the largest balance first. Balances of 100000 and 5000 cents rank as 105000, ahead of a
 * supplier with 80000 and 0. `toSorted` returns a new array, so the one received from `ListTab`
 * keeps its order.
 */
export function SuppliersTab(tab: TabProps) {
  const query = useQuery(suppliersQuery)
  return (
    <ListTab config={SUPPLIERS_TAB} tab={tab} query={query}>
      {(suppliers) => (
        <RecordTable
          label="Proveedores"
          rows={suppliers.toSorted((one, other) => balanceForSorting(other) - balanceForSorting(one))}
          columns={COLUMNS}
          narrowColumns={NARROW_COLUMNS}
          narrowUnder={1100}
          onOpen={(id) => tab.onOpen({ kind: 'supplier', id })}
        />
      )}
    </ListTab>
  )
}
