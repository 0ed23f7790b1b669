import { useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { sampleInvoices } from '../samples.fixture.ts'
import { InfiniteScrollFooter } from './InfiniteScrollFooter.tsx'

const INVOICES = sampleInvoices(1000)
const nothing = () => {}
const halfway = { loaded: 50, total: 1234, hasMore: true, noun: 'asientos', onLoadMore: nothing }

export function Growing() {
  const [shown, setShown] = useState(25)
  return (
    <Card tabIndex={0} className="h-60 overflow-y-auto">
      {INVOICES.slice(0, shown).map(({ number, customer }) => (
        <p key={number} className="truncate px-4.5 py-2">
          {customer}
        </p>
      ))}
      <InfiniteScrollFooter
        loaded={shown}
        total={INVOICES.length}
        hasMore={shown < INVOICES.length}
        onLoadMore={() => setShown(shown + 25)}
      />
    </Card>
  )
}

export const MoreToCome = () => <InfiniteScrollFooter {...halfway} />
export const Loading = () => <InfiniteScrollFooter {...halfway} loading error={null} onRetry={nothing} />
export const Failed = () => (
  <InfiniteScrollFooter {...halfway} loading={false} error={new Error('El servidor no respondió.')} onRetry={nothing} />
)
export const Whole = () => <InfiniteScrollFooter {...halfway} loaded={1234} hasMore={false} />
