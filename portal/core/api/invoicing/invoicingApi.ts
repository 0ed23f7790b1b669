import type { Names } from '../../cacheKeys.ts'
import { bulkCalls } from './bulkCalls.ts'
import { invoiceCalls } from './invoiceCalls.ts'
import { mailCalls } from './mailCalls.ts'
import { setupCalls } from './setupCalls.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'invoicing'> {}
}

/** Calls of the invoicing workspace. The cache keys of their queries begin with `invoicing`. */
export const invoicingApi = { ...setupCalls, ...invoiceCalls, ...mailCalls, ...bulkCalls }
