import { useCallback, useState } from 'react'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import type { Customer, InvoiceCurrency, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { voucherTypeOf } from '../invoice/vouchers.ts'
import { useInvoicingRunner } from '../parts/useInvoicingRunner.ts'
import { changesForCurrency, changesForCustomer } from './dependentChanges.ts'
import { type TypedInvoice, type TypedLine, toTypedInvoice } from './typedInvoice.ts'

/** Whether the user has switched away from the company of a stored draft. It must not be saved for another one. */
export const isOfOtherCompany = ({ id, issuerId }: InvoiceDraft, { issuers }: InvoicingSetup) =>
  Boolean(id && issuerId) && !issuers.some((issuer) => issuer.id === issuerId)

/** Holds the invoice that is being edited. Its parts share `runner`, which runs one request at a time. */
export function useInvoiceForm(initial: InvoiceDraft, setup: InvoicingSetup) {
  const [invoice, setInvoice] = useState(() => toTypedInvoice(initial))
  const runner = useInvoicingRunner()
  const issuer = setup.issuers.find(({ id }) => id === invoice.issuerId)
  const change = (fields: Partial<TypedInvoice>) => setInvoice((current) => ({ ...current, ...fields }))

  /**
   * Changes a line, or removes it if `fields` is null. This function is stable, so that typing in one line does not
   * re-render the others.
   */
  const changeLine = useCallback((key: number, fields: Partial<TypedLine> | null) => {
    setInvoice((current) => ({
      ...current,
      lines: current.lines.flatMap((line) => (line.key !== key ? line : fields ? { ...line, ...fields } : [])),
    }))
  }, [])

  async function changeInvoiceCurrency(currency: InvoiceCurrency) {
    if (invoice.sourceDocumentId || invoice.sourceOrderId) {
      return runner.showError('La moneda del documento de origen no se puede cambiar.')
    }
    const agreed = await confirmDialog({
      title: 'Cambiar moneda',
      message: 'Vamos a quitar los precios y otros impuestos para que cargues los valores en la nueva moneda.',
      confirm: 'Cambiar moneda',
    })
    if (!agreed) return
    runner.dismiss()
    change(changesForCurrency(invoice, currency))
  }

  return {
    invoice,
    setup,
    issuer,
    isOfOtherCompany: isOfOtherCompany(initial, setup),
    voucher: voucherTypeOf(setup.types, invoice.type),
    currency: invoice.currency || 'ARS',
    pointOfSale: invoice.pointOfSale === undefined ? (issuer?.pointOfSale ?? 1) : invoice.pointOfSale,
    runner,
    change,
    changeLine,
    changeInvoiceCurrency,
    chooseCustomer: (customer?: Customer) => change(changesForCustomer(invoice, issuer, customer)),
  }
}

export type InvoiceForm = ReturnType<typeof useInvoiceForm>
