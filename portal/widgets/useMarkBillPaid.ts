import { apiClient } from '#core/api/apiClient.ts'
import type { RecordMark } from '#core/api/boardRecords.ts'
import type { Names, StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'invoices-workspace' | 'invoice-detail'> {}
}

export const UTILITY_BILL_CACHE_KEYS = ['sp-resumen', 'sp-empresas', 'sp-facturas'] as const

/** The cache keys of all queries whose data says whether a bill is paid. */
const STALE: StaleKeys = ['widget', 'detalle', 'invoices-workspace', 'invoice-detail', ...UTILITY_BILL_CACHE_KEYS]

/** Lets the user mark a bill as paid, or remove that mark. */
export function useMarkBillPaid() {
  const { run, busy, error, dismiss } = useAction()
  const send = (mark: RecordMark) =>
    run(() => apiClient.markRecord(mark), { refresh: STALE, refreshInBackground: true })
  return { send, busy, error, dismiss }
}
