import { asList } from '#base/values.ts'
import type {
  ImportBatch,
  ImportCoverage,
  ImportOptions,
  ImportRow,
  ImportRowDetail,
  ImportRowState,
  ImportSummary,
} from '#core/api/invoicing/batchRecords.ts'
import { voucherType } from '../../../company/trade/vouchers.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { type Filters, pageOf } from '../../../routes/pageOf.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { requireCurrentVersion } from '../../../routes/writes.ts'
import { attachedListings } from '../bulk/attachedTables.ts'
import { type Batch, type BatchRow, batchesOf, checkListing, createBatchDrafts, prepareBatch } from '../bulk/batches.ts'
import { LISTING_FORMATS, type Listing, listingsOf } from '../bulk/listings.ts'
import { parseName } from '../bulk/parseName.ts'
import { totalsByCurrency } from '../bulk/totals.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'

const batchSummary = ({ id, name, issuer, state, rows }: Batch): ImportSummary => ({
  id,
  name,
  state,
  issuer: issuer.name,
  total: rows.length,
})

function rowView({ position, state, error, voucher }: BatchRow): ImportRow {
  const { customer, reference, date, currency, totalCents, invoice } = voucher
  return {
    position,
    state,
    error,
    reference,
    date,
    currency,
    totalCents,
    customer: customer.name,
    newCustomer: !customer.id,
    invoiceId: state === 'ready' ? null : invoice?.id,
  }
}

function coverageOf({ name: file, vouchers: { length: included }, setAside }: Listing): ImportCoverage {
  const exclusions = setAside.map((reason, index) => ({ file, reason, unit: index ? included + index + 1 : 1 }))
  return { units: included + setAside.length, included, discarded: setAside.length, exclusions }
}

function batchDetail(batch: Batch, query: Filters): ImportBatch {
  const { version, error, listing } = batch
  const rowsInState = (...states: ImportRowState[]) => batch.rows.filter(({ state }) => states.includes(state))
  const { rows, pages } = pageOf(batch.rows, query, { size: 12 })
  return {
    ...batchSummary(batch),
    version,
    error,
    files: [listing.name],
    rows: rows.map(rowView),
    pages,
    ready: rowsInState('ready').length,
    prepared: rowsInState('prepared').length,
    issues: rowsInState('issue').length,
    duplicates: rowsInState('duplicate').length,
    totals: totalsByCurrency(rowsInState('ready', 'prepared').map(({ voucher }) => voucher)),
    coverage: error ? undefined : coverageOf(listing),
  }
}

const availableListings = (context: InvoicingContext) => [
  ...attachedListings(context),
  ...listingsOf(context.company, context.company.demo),
]

export default function addInvoiceImportRoutes(demo: Demo) {
  const visible = ({ company, scope }: InvoicingContext) =>
    batchesOf(company, demo).filter(({ issuer }) => scope.matches(issuer))
  const findBatch = (context: InvoicingContext, id: string) => findById(visible(context), id, 'esa importación')

  demo.api.get('/invoicing/import-options', (c) => {
    const files = availableListings(invoicingContext(demo, c, 'editar_datos', 'ver_documentos')).map(
      ({ id, name }) => ({ id, name }),
    )
    return c.json<ImportOptions>({ files, readers: LISTING_FORMATS, hasMore: false })
  })

  demo.api.get('/invoicing/imports', (c) => {
    const { rows, pages } = pageOf(visible(invoicingContext(demo, c)), c.req.query(), { size: 8 })
    return c.json({ items: rows.map(batchSummary), pages })
  })

  demo.api.get('/invoicing/imports/:id', (c) =>
    c.json(batchDetail(findBatch(invoicingContext(demo, c), c.req.param('id')), c.req.query())),
  )

  demo.api.get('/invoicing/imports/:id/rows/:position', (c) => {
    const { rows } = findBatch(invoicingContext(demo, c), c.req.param('id'))
    const { voucher, type, error } =
      rows[Number(c.req.param('position')) - 1] ?? rejectRequest(404, 'No encontramos esa fila.')
    const { customer, reference, currency, items, taxes, totalCents } = voucher
    return c.json<ImportRowDetail>({
      customer: customer.name,
      document: customer.taxId,
      address: customer.address,
      type,
      reference,
      currency,
      taxes,
      totalCents,
      error,
      items: items.map(({ unitPriceCents, ...item }) => ({
        ...item,
        quantity: `${item.quantity}`,
        priceCents: unitPriceCents,
      })),
    })
  })

  demo.api.post('/invoicing/imports', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos', 'ver_documentos')
    const { company, issuer } = context
    const sent = await parseBody(c)
    const [[file], type] = [asList(sent.files), Number(sent.type)]
    if (voucherType(type)?.kind !== 'invoice') rejectRequest(400, 'Elegí un tipo de factura.')
    const { id } = prepareBatch(company, {
      name: parseName(sent.name),
      issuer: issuer(sent.issuerId),
      type,
      listing: findById(availableListings(context), file, 'ese archivo'),
      reader:
        LISTING_FORMATS.find(({ id }) => id === sent.script)?.id ??
        rejectRequest(404, 'No encontramos ese formato de lectura.'),
    })
    return c.json({ id })
  })

  demo.api.post('/invoicing/imports/:id/:action', async (c) => {
    const { id, action } = c.req.param()
    const context = invoicingContext(
      demo,
      c,
      'editar_datos',
      ...(action === 'refresh' ? (['ver_documentos'] as const) : []),
    )
    const sent = await parseBody(c)
    const batch = findBatch(context, id)
    const { state } = batch
    requireCurrentVersion(batch, sent.version)
    if (action === 'refresh' && state !== 'approved') Object.assign(batch, checkListing(context.company, batch))
    else if (action === 'cancel' && state !== 'done' && state !== 'cancelled') batch.state = 'cancelled'
    else if (action === 'approve' && state === 'preview') {
      requireConfirmation(sent)
      batch.state = 'approved'
    } else rejectRequest(409, 'El lote cambió y ya no se puede hacer eso. Actualizá la pantalla.')
    batch.version += 1
    if (batch.state === 'approved') void createBatchDrafts(context, batch)
    return c.json({ id })
  })
}
