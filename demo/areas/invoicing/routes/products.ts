import { foldForSearch } from '#base/text.ts'
import { requireValidAmounts, requireValidCurrency } from '../../../company/trade/actions/validation.ts'
import { addVat, netPriceOf, nextId, VAT_BP } from '../../../company/trade/newRecords.ts'
import type { Currency, Product } from '../../../company/trade/records.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseEditForm } from '../../../routes/parseEditForm.ts'
import { findById } from '../../../routes/requestValues.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { VAT_RATES } from '../vatRates.ts'
import { productView } from '../views.ts'

/** The product fields that other areas use, but invoicing does not ask for. */
const STOCK_DEFAULTS = { barcode: '', line: '', priceCents: null, costCents: null, minimum: null, supplier: null }

function parseVat({ taxType, vatBp }: Record<string, unknown>): Pick<Product, 'vatBp' | 'noVatRateReason'> {
  if (taxType === 'exempt' || taxType === 'untaxed') return { vatBp: 0, noVatRateReason: taxType }
  if (vatBp == null) return { vatBp: VAT_BP, noVatRateReason: 'unstated' }
  const rate = VAT_RATES.find(({ bp }) => bp === vatBp) ?? rejectRequest(400, 'Esa alícuota de IVA no existe.')
  return { vatBp: rate.bp, noVatRateReason: undefined }
}

export default function addProductRoutes(demo: Demo) {
  demo.api.post('/invoicing/products', async (c) => {
    const all = invoicingContext(demo, c).trade.products
    const { body, text, required } = await parseEditForm(c)
    const stored = body.id ? findById(all, body.id, 'ese producto') : null
    const fields = {
      name: required('name', 'el nombre'),
      sku: text('sku'),
      unit: text('unit') || 'unidad',
      kind: body.kind === 'service' ? ('service' as const) : ('product' as const),
      currency: (text('currency') || 'ARS') as Currency,
      active: body.active !== false,
      ...parseVat(body),
    }
    requireValidCurrency(fields.currency)
    const netCents = (body.unitPriceCents ?? null) as number | null
    requireValidAmounts(netCents ?? 0)
    if (fields.sku && all.some((other) => other !== stored && foldForSearch(other.sku) === foldForSearch(fields.sku))) {
      rejectRequest(409, `Ya hay un producto con el código ${fields.sku}.`)
    }
    const product: Product = stored ?? { id: nextId('prod', all), ...STOCK_DEFAULTS, ...fields }
    // Remove the cost, because an amount in pesos must not become one in dollars.
    if (product.currency !== fields.currency) product.costCents = null
    if (!stored) all.push(product)
    Object.assign(product, fields)
    // The shop's price includes VAT. Change it only if the user has changed the net price, because rounding could add a
    // cent.
    if (netPriceOf(product) !== netCents) product.priceCents = netCents && addVat(netCents, product.vatBp)
    return c.json(productView(product))
  })
}
