import { apiClient } from '#core/api/apiClient.ts'
import { assertNoNewRows, type Snapshot } from '#core/api/concurrentChanges.ts'
import type { AccountMovement, CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { ApiError } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { anyResponse } from '#core/api/responseChecks.ts'
import { type ConfirmCompany, confirmCompanyOnce } from '#core/api/write.ts'
import type { Cents } from '#locale/money.ts'
import { createOperationalApi, path } from '#workspaces/shared/operationalApi.ts'

/**
 * A payment. Without a `documentId`, it is "on account", which means not assigned to a document. Only suppliers can be
 * paid in this way.
 */
export type Payment = {
  documentId?: string
  cents: Cents
  date: string
  method: string
  reference: string
  confirmCompany: ConfirmCompany | false
}

const purchases = createOperationalApi(path`/purchases`)

async function sendCollection({ documentId = '', cents, date, method, reference }: Payment) {
  try {
    await invoicingApi.pay(documentId, {
      amountCents: cents,
      date,
      method,
      reference: reference || `COB-${date}-${cents}`,
    })
  } catch (error) {
    // If the server sent no message, show the HTTP status, which says more than the generic error text.
    if (error instanceof ApiError && error.genericMessage) error.genericMessage = 'status'
    throw error
  }
}

function sendSupplierPayment(
  { id, moneda }: CurrentAccountRow,
  { documentId, cents, date, method, reference, confirmCompany }: Payment,
) {
  const body = {
    supplierId: id,
    orderId: documentId || undefined,
    fecha: date,
    moneda,
    medio: method,
    montoCentavos: cents,
    referencia: reference,
  }
  return purchases.post(path`/pagos`, body, anyResponse, { confirmCompany })
}

/**
 * Sends the payment once, because a retry could pay twice. Throws if the account has a new movement of the same amount
 * that the user has not seen: a colleague or an earlier attempt may have recorded this payment already.
 */
export async function sendPayment(row: CurrentAccountRow, payment: Payment, snapshot: Snapshot<string[]>) {
  const confirmCompany = await confirmCompanyOnce(!payment.documentId && payment.confirmCompany)
  const { movimientos } = await apiClient.currentAccountStatement(row)
  const hasSameAmount = ({ debe, haber }: AccountMovement) => Math.round((debe || haber) * 100) === payment.cents
  assertNoNewRows(movimientos, snapshot, hasSameAmount)
  await (row.tipo === 'clientes' ? sendCollection(payment) : sendSupplierPayment(row, { ...payment, confirmCompany }))
}
