import { useRef } from 'react'
import { isOutage } from '#core/api/errors.ts'
import type { Invoice, InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { invoiceStateLabel, isEditable } from '../invoice/states.ts'

function confirmReplacingNewerVersion({ totals, currency }: Invoice) {
  const total = totals?.totalCents == null ? '' : `, por ${formatAmount(totals.totalCents, currency)}`
  return confirmDialog({
    title: 'Hay una versión más nueva',
    message: `Mientras editabas se guardó otra versión de este borrador${total}. Puede ser tuya, si se cortó un guardado anterior, o de otra persona. ¿La reemplazamos por lo que tenés en pantalla?`,
    confirm: 'Reemplazar',
    danger: true,
  })
}

/**
 * Saves a stored draft. The server always rejects a save over a newer version, so this asks the user whether to replace
 * that version.
 */
async function saveStoredDraft(record: InvoiceDraft & { id: string }): Promise<Invoice> {
  try {
    return await invoicingApi.draft(record)
  } catch (error) {
    const stored = isOutage(error) ? null : await invoicingApi.get(record.id).catch(() => null)
    if (stored && !isEditable(stored))
      throw new Error(
        `Mientras lo editabas, este comprobante pasó a «${invoiceStateLabel(stored)}» y ya no se puede cambiar. No guardamos lo que escribiste.`,
      )
    if (!stored || stored.version === record.version || !(await confirmReplacingNewerVersion(stored))) throw error
    return invoicingApi.draft({ ...record, version: stored.version })
  }
}

export function useSaveDraft() {
  const lostResponseKey = useRef<string>(undefined)

  /**
   * Saves a draft. Set `mayBeStored` if an earlier save may already have created the invoice, for example before a
   * reload.
   */
  return async (record: InvoiceDraft, { mayBeStored }: { mayBeStored?: boolean } = {}): Promise<Invoice> => {
    if (record.id) return saveStoredDraft({ ...record, id: record.id })
    const created = await invoicingApi.draft(record).catch((error) => {
      if (isOutage(error)) lostResponseKey.current = record.requestKey
      throw error
    })
    // If the server already knows the request key, it returns the invoice as it was first saved. Save again to include
    // later changes.
    const { id, version } = created
    const isRepeated = mayBeStored || lostResponseKey.current === record.requestKey
    return isRepeated ? invoicingApi.draft({ ...record, id, version }) : created
  }
}
