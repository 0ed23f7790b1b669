import { useRef } from 'react'
import { isOutage } from '#core/api/errors.ts'
import type { Invoice, InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { invoiceStateLabel, isEditable } from '../invoice/states.ts'

function confirmReplace({ totals, currency }: Invoice) {
  const total = totals?.totalCents == null ? '' : `, por ${formatAmount(totals.totalCents, currency)}`
  return confirmDialog({
    title: 'Hay una versión más nueva',
    message: `Mientras editabas se guardó otra versión de este borrador${total}. Puede ser tuya, si se cortó un guardado anterior, o de otra persona. ¿La reemplazamos por lo que tenés en pantalla?`,
    confirm: 'Reemplazar',
    danger: true,
  })
}

/** The server refuses an old version for good, so without this question what is typed could never be saved. */
async function saveStoredDraft(record: InvoiceDraft & { id: string }): Promise<Invoice> {
  try {
    return await invoicingApi.draft(record)
  } catch (error) {
    const stored = isOutage(error) ? null : await invoicingApi.get(record.id).catch(() => null)
    if (stored && !isEditable(stored))
      throw new Error(
        `Mientras lo editabas, este comprobante pasó a «${invoiceStateLabel(stored)}» y ya no se puede cambiar. No guardamos lo que escribiste.`,
      )
    if (!stored || stored.version === record.version || !(await confirmReplace(stored))) throw error
    return invoicingApi.draft({ ...record, version: stored.version })
  }
}

export function useSaveDraft() {
  const lostResponseKey = useRef<string>(undefined)

  /** `mayBeStored`: nobody knows how far an earlier save of a new invoice went. */
  return async (record: InvoiceDraft, { mayBeStored }: { mayBeStored?: boolean } = {}): Promise<Invoice> => {
    if (record.id) return saveStoredDraft({ ...record, id: record.id })
    const created = await invoicingApi.draft(record).catch((error) => {
      if (isOutage(error)) lostResponseKey.current = record.requestKey
      throw error
    })
    // A repeated key is answered with the invoice of its first use, which lacks whatever was typed since.
    const { id, version } = created
    const isRepeated = mayBeStored || lostResponseKey.current === record.requestKey
    return isRepeated ? invoicingApi.draft({ ...record, id, version }) : created
  }
}
