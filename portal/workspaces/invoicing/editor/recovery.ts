import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { findRecoveries } from '#kit/unsaved/recovery.ts'
import type { RecoveryKind } from '../../shared/forms/RecoveredWork.tsx'
import { isRecordList } from '../../shared/validateResponse.ts'

const ID_PREFIX = 'factura:'

/** The request key identifies the invoice, which may have no id yet. */
export const invoiceRecoveryId = (requestKey: string) => ID_PREFIX + requestKey

export const INVOICE_RECOVERY: RecoveryKind<InvoiceDraft> = {
  read: () =>
    findRecoveries(ID_PREFIX).flatMap(({ id, record }) => {
      const work = record as InvoiceDraft
      return isRecordList(work.items) && isRecordList(work.taxes) ? { id, work } : []
    }),
  describe: ({ customer }) => `Quedó un comprobante sin guardar${customer?.name ? ` para ${customer.name}` : ''}`,
  resumeLabel: 'Seguir editándolo',
}
