import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useDeferredValue, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatInvoiceTotal } from './baseInvoices.ts'
import { CardPager, RecordList, RecordListItem } from './RecordList.tsx'

const PAGE_SIZE = 30

/** The customer and the issuer to which the choice of invoices is limited, if any. */
export type CustomerAndIssuer = { customer?: string; issuer?: string }

export const matchesCustomerAndIssuer = (invoice: Invoice, { customer, issuer }: CustomerAndIssuer = {}) =>
  (!customer || invoice.customer?.id === customer) && (!issuer || invoice.issuerId === issuer)

export type BaseInvoiceFilter = {
  parties?: CustomerAndIssuer
  /** Whether a found invoice can be used as the base. */
  canBeBase: (invoice: Invoice) => boolean
}

type Props = BaseInvoiceFilter & { disabled: boolean; onPick: (id: string) => void }

export function BaseInvoicePicker({ parties, canBeBase, disabled, onPick }: Props) {
  const [search, setSearch] = useState({ q: '', page: 1 })
  const query = { ...useDeferredValue(search), limit: PAGE_SIZE, ...parties }
  const found = useQuery({
    queryKey: ['invoicing', 'contract-bases', query],
    queryFn: ({ signal }) => invoicingApi.list(query, signal),
    placeholderData: keepPreviousData,
  })
  return (
    <div className="overflow-clip rounded-control border">
      {/* Keep Enter in the search box from submitting the surrounding form. */}
      <div role="none" onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()} className="p-2">
        <SearchBox
          label="Buscar factura de base"
          placeholder="Buscar factura por cliente o número"
          value={search.q}
          onChange={(q) => setSearch({ q, page: 1 })}
        />
      </div>
      <div key={query.page} className="max-h-64 overflow-y-auto">
        <ScreenState
          query={found}
          loading={<EmptyState>Cargando facturas…</EmptyState>}
          isEmpty={({ items }) => !items.length}
          empty="No encontramos facturas para esta búsqueda."
        >
          {({ items }) => (
            <Refreshing active={found.isPlaceholderData}>
              <RecordList>
                {items
                  .filter((invoice) => canBeBase(invoice) && matchesCustomerAndIssuer(invoice, parties))
                  .map((invoice) => (
                    <RecordListItem
                      key={invoice.id}
                      end={formatInvoiceTotal(invoice)}
                      disabled={disabled}
                      onClick={() => onPick(invoice.id)}
                    >
                      {joinWithDots(invoice.customer?.name, formatDate(invoice.date))}
                    </RecordListItem>
                  ))}
              </RecordList>
            </Refreshing>
          )}
        </ScreenState>
      </div>
      <CardPager page={search.page} pages={found.data?.pages} onPage={(page) => setSearch({ ...search, page })} />
    </div>
  )
}
