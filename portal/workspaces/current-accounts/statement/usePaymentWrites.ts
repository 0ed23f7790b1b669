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
 * Sends the payments of all accounts in the list. Call this in the list, not in a statement, which may close before the
 * response arrives. Even then, the user must see an error, and be warned before paying again if the outcome is unknown.
 */
export function usePaymentWrites(keys: string[], isFetching: boolean) {
  const t = useAccountTexts()
  const writes = useWrites(STALE_KEYS)
  const [lastAccount, setLastAccount] = useState<CurrentAccountRow>()
  const [visibleStatement, setVisibleStatement] = useState<string>()
  const isShownInStatement = lastAccount !== undefined && accountKey(lastAccount) === visibleStatement
  const isListed = lastAccount !== undefined && keys.includes(accountKey(lastAccount))

  // The success message is only needed if the account is no longer in the list. Otherwise its new balance shows the
  // success.
  const { notice, busy, dismiss } = writes
  const isResultInList = notice !== undefined && isListed && !busy && !isFetching
  useEffect(() => {
    if (isResultInList) dismiss()
  }, [isResultInList, dismiss])

  /** Returns whether the payment was recorded. */
  async function register(
    row: CurrentAccountRow,
    { cents, ...payment }: Omit<Payment, 'cents'> & { cents: unknown },
    snapshot: Snapshot<string[]>,
  ) {
    if (writes.busy) return false
    setLastAccount(row)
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
    /**
     * The message above the list: an error if the statement of the account is closed, or a success if the account is no
     * longer in the list.
     */
    listNotice:
      lastAccount && writes.error && !isShownInStatement
        ? { ...writes, error: `${lastAccount.nombre}: ${writes.error}` }
        : notice && !isListed && writes,
  }
}

export type PaymentWrites = ReturnType<typeof usePaymentWrites>
