import { InfiniteScrollFooter } from './InfiniteScrollFooter.tsx'

const nothing = () => {}
const halfway = { loaded: 50, total: 1234, hasMore: true, noun: 'asientos', onLoadMore: nothing }

export const MoreToCome = () => <InfiniteScrollFooter {...halfway} />
export const Loading = () => <InfiniteScrollFooter {...halfway} loading error={null} onRetry={nothing} />
export const Failed = () => (
  <InfiniteScrollFooter {...halfway} loading={false} error={new Error('El servidor no respondió.')} onRetry={nothing} />
)
export const Whole = () => <InfiniteScrollFooter {...halfway} loaded={1234} hasMore={false} />
export const InAPreview = () => <InfiniteScrollFooter {...halfway} countOnly />
