import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { createSearchMatcher } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { formatRecordedDay } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { salesQuery } from '../queries.ts'
import { type PosSale, paymentMethodLabel } from '../records.ts'
import { PosSaleDrawer } from './PosSaleDrawer.tsx'
import { InvoiceAction, SaleStatePill, VoidAction } from './saleControls.tsx'
import type { SaleActions } from './useSaleActions.ts'

const STATES = [
  { value: '', label: 'Todas' },
  { value: 'completada', label: 'Completadas' },
  { value: 'anulada', label: 'Anuladas' },
]

const renderTotal = (sale: PosSale) => (
  <span className="font-semibold">{centsToMoney(sale.totalCentavos, sale.moneda)}</span>
)
const formatPayments = ({ pagos, moneda }: PosSale) =>
  pagos
    ?.map(({ medio, montoCentavos }) => `${paymentMethodLabel(medio)} ${centsToMoney(montoCentavos, moneda)}`)
    .join(' + ')
const searchableTexts = ({ numero, clienteNombre, pagos }: PosSale) => [
  `#${numero}`,
  clienteNombre,
  ...(pagos ?? []).map(({ medio }) => paymentMethodLabel(medio)),
]

/** The sale's number, customer and payments in one cell, for tables that are too narrow for all columns. */
const COMBINED_SALE_COLUMN: DataTableColumn<PosSale> = {
  key: 'sale',
  header: 'Venta',
  render: (sale) => (
    <TwoLineCell secondLine={formatPayments(sale)}>
      #{sale.numero} {sale.clienteNombre}
    </TwoLineCell>
  ),
}

const SALE_COLUMNS: Columns<PosSale> = [
  { key: 'number', header: '#', tabular: true, render: ({ numero }) => `#${numero}` },
  { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatRecordedDay(fecha) },
  { key: 'customer', header: 'Cliente', truncate: 220, render: ({ clienteNombre }) => clienteNombre },
  { key: 'payments', header: 'Medios de pago', render: formatPayments },
]

/** In a table that is narrower than this, the buttons in the last column would be out of view. */
const MIN_WIDTH_FOR_ALL_COLUMNS = 900

const saleColumnsForWidth = (actions: SaleActions, width: number): Columns<PosSale> => [
  ...(width > 0 && width < MIN_WIDTH_FOR_ALL_COLUMNS ? [COMBINED_SALE_COLUMN] : SALE_COLUMNS),
  { key: 'total', header: 'Total', align: 'right', render: renderTotal },
  { key: 'state', header: 'Estado', render: (sale) => <SaleStatePill sale={sale} /> },
  {
    key: 'action',
    header: 'Acción',
    align: 'right',
    controls: true,
    render: (sale) => (
      <div className="flex justify-end gap-2">
        <InvoiceAction sale={sale} actions={actions} label="Facturar ARCA" linkLabel="En Facturación" />
        <VoidAction sale={sale} actions={actions} label="Anular" />
      </div>
    ),
  },
]

const NARROW_COLUMNS: Columns<PosSale> = [
  COMBINED_SALE_COLUMN,
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: (sale) => <TwoLineCell secondLine={<SaleStatePill sale={sale} />}>{renderTotal(sale)}</TwoLineCell>,
  },
]

export function SalesTab({ shiftId, actions }: { shiftId?: string; actions: SaleActions }) {
  // Query the sales here instead of taking them from the page. Mounting this tab refetches them, so that it also shows
  // what colleagues have just sold.
  const sales = useQuery(salesQuery(shiftId))
  const [state, setState] = useState('')
  const [search, setSearch] = useState('')
  const [openId, setOpenId] = useState<string>()
  const [box, width] = useElementWidth()
  const matchesSearch = createSearchMatcher(search)
  const rows = (sales.data ?? []).filter(
    (sale) => (!state || sale.estado === state) && matchesSearch(...searchableTexts(sale)),
  )
  const opened = sales.data?.find(({ id }) => id === openId)

  return (
    <TitledCard
      title="Ventas registradas"
      description="Al anular una venta se repone automáticamente el stock en el depósito correspondiente."
    >
      <div ref={box} className="flex flex-wrap items-center justify-between gap-2 px-4.5 py-2 print:hidden">
        <FilterChips label="Estado" chips={STATES} value={state} onChange={setState} />
        <SearchBox
          label="Buscar #, cliente o pago…"
          clearLabel="Limpiar búsqueda"
          value={search}
          onChange={setSearch}
          className="w-60 max-sm:grow"
        />
      </div>
      <ScreenState
        keepsData
        query={sales}
        isEmpty={() => !rows.length}
        empty={state || search.trim() ? 'No hay ventas con ese filtro.' : 'Todavía no hay ventas en este turno.'}
      >
        {() => (
          <RecordTable
            label="Ventas registradas"
            rows={rows}
            columns={saleColumnsForWidth(actions, width)}
            narrowColumns={NARROW_COLUMNS}
            onOpen={setOpenId}
          />
        )}
      </ScreenState>
      {opened && <PosSaleDrawer sale={opened} actions={actions} onClose={() => setOpenId(undefined)} />}
    </TitledCard>
  )
}
