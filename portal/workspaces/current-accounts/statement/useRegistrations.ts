import { useState } from 'react'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { accountKey } from '../accountControls.ts'
import { useAccountTexts } from '../accountTexts.ts'
import { type Collection, type Payment, sendPayment, voidCollection } from './sendPayment.ts'

const STALE_KEYS = [
  'current-accounts-workspace',
  'current-account-statement',
  'widget',
  'invoicing',
  'pur-proveedores',
  'pur-ordenes',
  'pur-pagos',
] as const

/** `amount` is as it is told. */
type Voidable = Collection & { amount: string }

/**
 * The list holds these and not the statement, which may close or leave the list before its answer comes. A failure must
 * still be told then, and an unknown outcome must still hold back the next payment. `listed` are the accounts in the list.
 */
export function useRegistrations(listed: string[]) {
  const t = useAccountTexts()
  const writes = useWrites(STALE_KEYS)
  const [last, setLast] = useState<CurrentAccountRow>()
  const [voidable, setVoidable] = useState<Voidable>()
  const [accountInSight, setAccountInSight] = useState<string>()
  const isToldAtAccount = last !== undefined && accountKey(last) === accountInSight

  /** Answers whether it was recorded. */
  async function register(row: CurrentAccountRow, { cents, ...payment }: Omit<Payment, 'cents'> & { cents: unknown }) {
    if (writes.resting) return false
    setLast(row)
    if (typeof cents !== 'number' || cents <= 0) writes.fail(t('cc.amount_missing'))
    else if (row.tipo === 'clientes' && !payment.documentId) writes.fail(t('cc.document_missing'))
    else {
      const amount = formatCents(cents, row.moneda)
      const send = async () => {
        const collected = await sendPayment(row, { ...payment, cents })
        setVoidable(collected && { ...collected, amount })
      }
      return writes.run(accountKey(row), send, t(`cc.registered_${row.tipo}`, { amount }))
    }
    return false
  }

  function takeBack(collection: Voidable) {
    // The link is about to go, and would drop the keyboard's place.
    document.activeElement?.closest<HTMLElement>('[data-statement]')?.focus({ preventScroll: true })
    setVoidable(undefined)
    return writes.run('void', () => voidCollection(collection), t('cc.voided', { amount: collection.amount }))
  }

  function strayMessage() {
    if (!last || isToldAtAccount) return undefined
    const named = (message?: string) => message && `${last.nombre}: ${message}`
    // A success is no news above a list that still shows the account, and would push the next row from the pointer.
    const notice = listed.includes(accountKey(last)) ? undefined : named(writes.notice)
    return (writes.error || notice) && { ...writes, error: named(writes.error), notice }
  }

  return {
    writes,
    register,
    /** Voids the collection that was just registered, if there is one. */
    takeBack: voidable && (() => takeBack(voidable)),
    isToldAtAccount,
    /** `RegistrationNotice` reports its account's key here for as long as it can be seen. */
    setAccountInSight,
    /** What is told of an account whose statement is gone, under its name. */
    stray: strayMessage(),
  }
}

export type Registrations = ReturnType<typeof useRegistrations>
