import { InfiniteScrollFooter } from './InfiniteScrollFooter.tsx'

const doNothing = () => {}
const halfway = { loaded: 50, total: 1234, hasMore: true, noun: 'asientos', onLoadMore: doNothing }

export const MoreRowsAvailable = () => <InfiniteScrollFooter {...halfway} />
export const Loading = () => <InfiniteScrollFooter {...halfway} loading error={null} onRetry={doNothing} />
export const Failed = () => (
  <InfiniteScrollFooter
    {...halfway}
    loading={false}
    error={new Error('El servidor no respondió.')}
    onRetry={doNothing}
  />
)
export const AllRowsLoaded = () => <InfiniteScrollFooter {...halfway} loaded={1234} hasMore={false} />
export const InAPreview = () => <InfiniteScrollFooter {...halfway} countOnly />
