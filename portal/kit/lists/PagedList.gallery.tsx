import { useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { ScreenState } from '../loading/ScreenState.tsx'
import { createSampleInvoices } from '../samples.fixture.ts'
import { InfiniteScrollFooter } from './InfiniteScrollFooter.tsx'
import { usePagedList } from './usePagedList.ts'

const PAGE_SIZE = 25

function Invoices({ count, failingPage }: { count: number; failingPage?: number }) {
  const [invoices] = useState(() => createSampleInvoices(count))
  const list = usePagedList({
    queryKey: ['documents', 'gallery', count, failingPage],
    async fetchPage(page) {
      if (page === failingPage) throw new Error('El servidor no respondió.')
      return invoices.slice((page - 1) * PAGE_SIZE, page * PAGE_SIZE)
    },
    parsePage: (rows) => ({ rows, total: count, pages: Math.ceil(count / PAGE_SIZE) }),
    keyOf: ({ number }) => number,
  })
  return (
    <Card tabIndex={0} className="max-h-60 overflow-y-auto">
      <ScreenState query={list} empty="Todavía no hay comprobantes.">
        {() => (
          <>
            {list.rows.map(({ number, customer }) => (
              <p key={number} className="truncate px-4.5 py-2">
                {customer}
              </p>
            ))}
            <InfiniteScrollFooter {...list.footer} noun="comprobantes" />
          </>
        )}
      </ScreenState>
    </Card>
  )
}

export const LoadsMorePages = () => <Invoices count={1000} />
export const SecondPageFails = () => <Invoices count={1000} failingPage={2} />
export const Failed = () => <Invoices count={1000} failingPage={1} />
export const Empty = () => <Invoices count={0} />
