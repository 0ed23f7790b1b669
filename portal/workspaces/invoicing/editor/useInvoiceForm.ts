import { useCallback, useState } from 'react'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import type { Customer, InvoiceCurrency, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { findVoucherType } from '../invoice/vouchers.ts'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { changesForChosenCurrency, changesForChosenCustomer } from './dependentChanges.ts'
import { type TypedInvoice, type TypedLine, toTypedInvoice } from './typedInvoice.ts'

/**
 * Whether the user has switched away from the company of a stored draft. The draft must not be saved for another
 * company.
 */
export const belongsToOtherCompany = ({ id, issuerId }: InvoiceDraft, { issuers }: InvoicingSetup) =>
  Boolean(id && issuerId) && !issuers.some((issuer) => issuer.id === issuerId)

/** Holds the invoice that is being edited. All parts of the editor share `runner`, which runs one request at a time. */
export function useInvoiceForm(initial: InvoiceDraft, setup: InvoicingSetup) {
  const [invoice, setInvoice] = useState(() => toTypedInvoice(initial))
  const runner = useInvoicingAction()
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
    change(changesForChosenCurrency(invoice, currency))
  }

  return {
    invoice,
    setup,
    issuer,
    isOfOtherCompany: belongsToOtherCompany(initial, setup),
    voucher: findVoucherType(setup.types, invoice.type),
    currency: invoice.currency || 'ARS',
    pointOfSale: invoice.pointOfSale === undefined ? (issuer?.pointOfSale ?? 1) : invoice.pointOfSale,
    runner,
    change,
    changeLine,
    changeInvoiceCurrency,
    chooseCustomer: (customer?: Customer) => change(changesForChosenCustomer(invoice, issuer, customer)),
  }
}

export type InvoiceForm = ReturnType<typeof useInvoiceForm>
