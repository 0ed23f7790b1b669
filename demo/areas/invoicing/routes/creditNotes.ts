import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { Invoice } from '../../../company/trade/papers.ts'
import { saveInvoice } from '../../../company/trade/verbs/invoices.ts'
import { isBilled } from '../../../company/trade/vouchers.ts'
import { type Demo, refuse } from '../../../demo.ts'
import { type Office, officeOf } from '../office.ts'
import { pricedLines } from '../pricedLines.ts'
import { invoiceView } from '../views.ts'

const WHOLE_BP = 10_000

/** A draft that takes back a share of every line and tax. */
function draftCreditNote({ company, trade, scope }: Office, invoice: Invoice, reason: string, bp: number) {
  const share = (cents: number | null) => cents && Math.round((cents * bp) / WHOLE_BP)
  const { items, taxes } = invoiceView(invoice)
  const { issuer, customer, currency, pointOfSale, store, rate } = invoice
  const type = invoice.type + 2
  const priced = pricedLines(
    trade,
    type,
    items.map((item) => ({ ...item, unitPriceCents: share(item.unitPriceCents) })),
    taxes.map((tax) => ({ ...tax, baseCents: share(tax.baseCents), amountCents: share(tax.amountCents) })),
  )
  return saveInvoice(company, {
    ...{ issuer, customer, currency, pointOfSale, store, rate, type, date: scope.today, due: scope.today },
    ...priced,
    associated: invoice,
    details: { ...priced.details, notes: reason },
  })
}

export default function creditNotes(demo: Demo) {
  demo.api.post('/invoicing/credit-notes/batch', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const body = asRecord(await c.req.json())
    const reason = asText(body.reason).trim() || refuse(400, 'Escribí el motivo de la nota de crédito.')
    const bp = asNumber(body.percentBp) ?? 0
    if (bp < 1 || bp > WHOLE_BP) refuse(400, 'El porcentaje tiene que estar entre 0,01 y 100.')

    const created: object[] = []
    const failed: object[] = []
    for (const invoiceId of new Set(asList(body.invoiceIds))) {
      const invoice = office.findInvoice(invoiceId)
      if (invoice && isBilled(invoice) && !invoice.associated) {
        created.push(invoiceView(draftCreditNote(office, invoice, reason, bp)))
      } else failed.push({ invoiceId, error: 'Una nota de crédito corrige una factura emitida.' })
    }
    return c.json({ created, failed })
  })
}
