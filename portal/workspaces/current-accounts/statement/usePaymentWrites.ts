import { useEffect, useState } from 'react'
import { addFullStop } from '#base/text.ts'
import type { Snapshot } from '#core/api/concurrentChanges.ts'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { accountKey } from '../accountControls.ts'
import { useAccountTexts } from '../accountTexts.ts'
import { type Payment, sendPayment } from './sendPayment.ts'

const STALE_KEYS = [
  'current-accounts-workspace',
  'current-account-statement',
  'invoicing',
  'pur-proveedores',
  'pur-ordenes',
  'pur-pagos',
] as const

/**
 * Sends the payments of all accounts in the list. Call it in the list and not in a statement, which may close before
 * the response arrives: the user must still see an error, and be warned before paying again if the outcome is unknown.
 */
export function usePaymentWrites(keys: string[], isFetching: boolean) {
  const t = useAccountTexts()
  const writes = useWrites(STALE_KEYS)
  const [last, setLast] = useState<CurrentAccountRow>()
  const [visibleStatement, setVisibleStatement] = useState<string>()
  const isShownInStatement = last !== undefined && accountKey(last) === visibleStatement
  const isListed = last !== undefined && keys.includes(accountKey(last))

  // The success message is only needed if the account is no longer in the list. Otherwise its new balance says enough.
  const { notice, busy, dismiss } = writes
  const isShown = notice !== undefined && isListed && !busy && !isFetching
  useEffect(() => {
    if (isShown) dismiss()
  }, [isShown, dismiss])

  /** Returns whether the payment was recorded. */
  async function register(
    row: CurrentAccountRow,
    { cents, ...payment }: Omit<Payment, 'cents'> & { cents: unknown },
    snapshot: Snapshot<string[]>,
  ) {
    if (writes.busy) return false
    setLast(row)
    if (typeof cents !== 'number' || cents <= 0) writes.showError(t('cc.amount_missing'))
    else if (row.tipo === 'clientes' && !payment.documentId) writes.showError(t('cc.document_missing'))
    else {
      const amount = formatCents(cents, row.moneda)
      const recorded = addFullStop(t(`cc.recorded_${row.tipo}`, { name: row.nombre, amount }))
      const send = () => sendPayment(row, { ...payment, cents }, snapshot)
      return writes.run(accountKey(row), send, recorded, undefined, { advice: t(`cc.perhaps_${row.tipo}`) })
    }
    return false
  }

  return {
    writes,
    register,
    isShownInStatement,
    /** `PaymentErrorNotice` sets the key of its account here while it is mounted. */
    setVisibleStatement,
    /** Shown above the list: an error whose statement is closed, or the success of a payment whose account is gone. */
    listNotice:
      last && writes.error && !isShownInStatement
        ? { ...writes, error: `${last.nombre}: ${writes.error}` }
        : notice && !isListed && writes,
  }
}

export type PaymentWrites = ReturnType<typeof usePaymentWrites>
