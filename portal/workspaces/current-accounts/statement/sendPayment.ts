import { anyReply } from '#core/api/answers.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { ApiError } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { type Begun, mustHaveSeenAll } from '#core/api/newest.ts'
import { askFirst, type MayGo } from '#core/api/write.ts'
import type { Cents } from '#locale/money.ts'
import { createOperationalApi, path } from '#workspaces/shared/operationalApi.ts'

/** Without a `documentId` it is a payment on account, which only a supplier takes. */
export type Payment = {
  documentId?: string
  cents: Cents
  date: string
  method: string
  reference: string
  mayGo: MayGo | false
}

const purchases = createOperationalApi(path`/purchases`)

async function collect({ documentId = '', cents, date, method, reference }: Payment) {
  try {
    await invoicingApi.pay(documentId, {
      amountCents: cents,
      date,
      method,
      reference: reference || `COB-${date}-${cents}`,
    })
  } catch (error) {
    // The status says more than the general sentence.
    if (error instanceof ApiError && error.standIn) error.standIn = 'status'
    throw error
  }
}

function pay({ id, moneda }: CurrentAccountRow, { documentId, cents, date, method, reference, mayGo }: Payment) {
  const body = {
    supplierId: id,
    orderId: documentId || undefined,
    fecha: date,
    moneda,
    medio: method,
    montoCentavos: cents,
    referencia: reference,
  }
  return purchases.post(path`/pagos`, body, anyReply, { ofChosenCompany: mayGo })
}

/** One attempt: a repeated request would be a second payment, and so would what a colleague has registered since. */
export async function sendPayment(row: CurrentAccountRow, payment: Payment, begun: Begun<string[]>) {
  const mayGo = await askFirst(!payment.documentId && payment.mayGo)
  mustHaveSeenAll((await apiClient.currentAccountStatement(row)).movimientos, begun)
  await (row.tipo === 'clientes' ? collect(payment) : pay(row, { ...payment, mayGo }))
}
