import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import '#kit/table/DataTable.css'
import { pluralize } from '../../shared/pluralize.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { commerceApi } from './commerceApi.ts'
import { MarketplaceOrderRow } from './MarketplaceOrderRow.tsx'
import { OrderInvoicingCard } from './OrderInvoicingCard.tsx'
import { useCommerceAction } from './useCommerceAction.ts'

const POLL_MS = 5000
const HEADINGS = ['Pedido', 'Comprador', 'Total', 'Situación', 'Comprobante']

export function MarketplaceAccountPanel({ accountId, setup }: { accountId: string; setup: InvoicingSetup }) {
  const action = useCommerceAction()
  const [page, setPage] = useState(1)
  const orders = useQuery({
    queryKey: ['commerce', 'orders', accountId, page],
    queryFn: () => commerceApi.orders(accountId, page),
    refetchInterval: POLL_MS,
    placeholderData: keepPreviousData,
  })
  const { total = 0, pages = page } = orders.data ?? {}

  return (
    <>
      <OrderInvoicingCard accountId={accountId} setup={setup} />
      <Card className="@container overflow-clip">
        <ErrorBoundary>
          <ScreenState
            query={orders}
            keepsData
            loading={<EmptyState>Cargando pedidos…</EmptyState>}
            empty="Los pedidos aparecerán cuando termine la primera actualización."
            isEmpty={({ items }) => !items.length}
          >
            {({ items }) => (
              <Refreshing active={orders.isPlaceholderData}>
                <table className="data-table @max-3xl:block @3xl:[&_tr>:first-child]:pl-4.5">
                  <caption className="sr-only">Pedidos de Mercado Libre</caption>
                  <thead className="@max-3xl:hidden">
                    <tr>
                      {HEADINGS.map((heading) => (
                        <th key={heading} scope="col" data-align={heading === 'Total' && 'right'} className="pt-3.5">
                          {heading}
                        </th>
                      ))}
                    </tr>
                  </thead>
                  <tbody className="@max-3xl:block">
                    {items.map((order) => (
                      <MarketplaceOrderRow
                        key={order.id}
                        order={order}
                        accountId={accountId}
                        setup={setup}
                        action={action}
                      />
                    ))}
                  </tbody>
                </table>
              </Refreshing>
            )}
          </ScreenState>
        </ErrorBoundary>
        <div className="flex flex-wrap items-center justify-between gap-2 border-t px-4.5 py-2.5">
          <p className="figures text-muted text-note">{orders.data && pluralize(total, 'pedido', 'pedidos')}</p>
          <Pager page={page} pages={pages} onPage={setPage} />
        </div>
      </Card>
      <ActionOutcome {...action} />
    </>
  )
}
