import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { asList, isRecord } from '#base/values.ts'
import { useCan } from '#core/access.ts'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { BankMatch } from '#core/api/invoicing/listRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'

/**
 * Fetches the bank credits that may be payments of invoices. They are only suggestions, so nothing is shown if the
 * request fails.
 */
export function useInvoiceMatches(mayFetch: boolean) {
  const can = useCan()
  const enabled = mayFetch && can('ver_facturacion')
  const query = useQuery({
    queryKey: ['invoicing', 'bank-matches'],
    queryFn: () => invoicingApi.bankMatches(),
    staleTime: 60_000,
    enabled,
  })
  const confirming = useAction()
  const [lastAttempt, setLastAttempt] = useState<{ movement: BankMovement; id: string }>()

  function confirm(movement: BankMovement, match: BankMatch) {
    if (confirming.busy) return
    const { id, voucherLabel, voucherNumber } = match
    setLastAttempt({ movement, id })
    const send = () => invoicingApi.confirmBankMatch(match, { includeWithholding: false })
    void confirming.run(send, {
      name: id,
      notice: `Cobro imputado en ${voucherLabel} ${voucherNumber}.`,
      fallback: 'No pudimos imputar el cobro detectado.',
      refresh: ['invoicing'],
    })
  }

  const pending = asList(enabled && dataUnlessFailed(query)?.pending).filter(isRecord) as BankMatch[]
  const wasTried = (movement?: BankMovement) => movement !== undefined && movement === lastAttempt?.movement

  return {
    pending,
    /**
     * Returns the matches to suggest for a movement. After the user has tried to confirm a match, no other match is
     * suggested: if the response was lost, the movement may already be recorded as a payment.
     */
    suggestionsFor: (movement: BankMovement) =>
      wasTried(movement) ? pending.filter(({ id }) => id === lastAttempt?.id) : pending,
    mayConfirm: can('editar_datos'),
    confirm,
    confirming,
    /** Returns whether `confirming` contains the result for this movement. */
    wasTried,
  }
}

export type InvoiceMatches = ReturnType<typeof useInvoiceMatches>
