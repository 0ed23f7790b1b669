import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { pluralize } from '../../shared/pluralize.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { confirmAndMailInvoices, parsePercentToBasisPoints, prepareCreditNotes } from './bulkRequests.ts'
import type { VoucherList } from './useVoucherList.ts'

/**
 * The state of the closed form. `openCount` counts the clicks on the button that opens the form. It is the form's key,
 * so that every click focuses the form again.
 */
const CLOSED_FORM = { openCount: 0, reason: '', percent: '100' }

/** Returns the actions for the selected invoices. Each action uses the selection from when it was started. */
export function useBulkActions({ run, running, showError }: InvoicingAction, { selected, onSelection }: VoucherList) {
  const can = useCan()
  const [form, setForm] = useState(CLOSED_FORM)
  const change = (fields: Partial<typeof form>) => setForm((current) => ({ ...current, ...fields }))
  // Close the form when nothing is selected anymore. Otherwise the next selection would reopen it, and push the rows
  // away from the pointer.
  if (form.openCount && !selected.length) change({ openCount: 0 })

  useLeaveCheck({
    changed: Boolean(form.openCount && form.reason.trim()),
    busy: running === 'credit notes',
    keptAcrossViews: true,
    closesOnCompanyChange: true,
  })

  async function sendSelected() {
    if (!(await confirmAndMailInvoices(selected))) return undefined
    onSelection([])
    const whereToCheck = can('enviar_correos') ? '«Correo», pestaña «Facturación»' : 'la pestaña «Correo» de cada uno'
    return `Estamos enviando ${pluralize(selected.length, 'comprobante', 'comprobantes')} por correo. Si alguno no llega, lo ves en ${whereToCheck}.`
  }

  function submit() {
    const percentBp = parsePercentToBasisPoints(form.percent)
    if (percentBp === undefined) return showError('Ingresá un porcentaje entre 0,01 y 100.')
    const prepare = async () => {
      const outcome = await prepareCreditNotes(selected, form.reason.trim(), percentBp)
      setForm(CLOSED_FORM)
      onSelection([])
      return outcome
    }
    void run(prepare, { name: 'credit notes', notice: (outcome) => outcome })
  }

  return {
    send: () => run(sendSelected, { name: 'mail', notice: (outcome) => outcome }),
    creditNotes: { ...form, change, submit, open: () => change({ openCount: form.openCount + 1 }) },
  }
}

export type CreditNotesForm = ReturnType<typeof useBulkActions>['creditNotes']
