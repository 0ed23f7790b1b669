import { useLayoutEffect } from 'react'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { accountKey } from '../accountControls.ts'
import type { PaymentWrites } from './usePaymentWrites.ts'

/** Shows why this account's payment failed. While it is mounted, the list does not show the same error. */
export function PaymentErrorNotice({ row, payments }: { row: CurrentAccountRow; payments: PaymentWrites }) {
  const { writes, isShownInStatement, setVisibleStatement } = payments
  const key = accountKey(row)
  useLayoutEffect(() => {
    setVisibleStatement(key)
    return () => setVisibleStatement(undefined)
  }, [key, setVisibleStatement])
  return isShownInStatement && writes.error && <WriteResultAlert writes={writes} />
}
