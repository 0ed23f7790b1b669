// Changes to the catalogue: a new product, an imported file, or all prices by a percentage.
import { HTTPException } from 'hono/http-exception'
import { foldForSearch } from '#base/text.ts'
import { asNumber, asRecord, asText } from '#base/values.ts'
import { PRODUCT_TYPES, STOCK_UNITS } from '#workspaces/shared/inventory/records.ts'
import type { CatalogImportResult } from '#workspaces/stock/import/catalogImport.ts'
import type { Company } from '../../company/company.ts'
import { ensureMainWarehouse, moveStock } from '../../company/trade/actions/stock.ts'
import { requireValidAmounts, requireValidCurrency } from '../../company/trade/actions/validation.ts'
import { nextId, VAT_BP } from '../../company/trade/newRecords.ts'
import type { Currency, Product } from '../../company/trade/records.ts'
import type { Trade } from '../../company/trade/trade.ts'
import { rejectRequest } from '../../demo.ts'
import { numberOrNaN } from '../../routes/requestValues.ts'
import { goodsOf, typeAndAttributes } from './views.ts'

type SentFields = Record<string, unknown>

const trimmedText = (value: unknown) => asText(value).trim()
const parseOptionalCents = (value: unknown) => (value == null ? null : numberOrNaN(value))
const productsBySku = ({ products }: Trade) => new Map(products.map((product) => [foldForSearch(product.sku), product]))

function parseProduct(sent: SentFields) {
  const [sku, name, currency] = [trimmedText(sent.sku), trimmedText(sent.nombre), trimmedText(sent.moneda) || 'ARS']
  const [costCents, priceCents, minimum] = [
    parseOptionalCents(sent.costoCentavos),
    parseOptionalCents(sent.precioCentavos),
    asNumber(sent.stockMinimo) ?? null,
  ]
  if (!sku || !name) rejectRequest(400, 'El SKU y el nombre son obligatorios.')
  if (minimum !== null && minimum < 0) rejectRequest(400, 'El stock mínimo no puede ser negativo.')
  requireValidCurrency(currency)
  requireValidAmounts(costCents ?? 0, priceCents ?? 0)
  return {
    sku,
    name,
    barcode: trimmedText(sent.barcode),
    line: trimmedText(sent.categoria),
    currency: currency as Currency,
    costCents,
    priceCents,
    minimum,
  }
}

function createProduct({ products }: Trade, sent: SentFields): Product {
  const unit = STOCK_UNITS.find((known) => known === sent.unidad) ?? 'u'
  const product: Product = {
    ...parseProduct(sent),
    id: nextId('prod', products),
    kind: 'product',
    unit,
    vatBp: VAT_BP,
    supplier: null,
    active: true,
  }
  typeAndAttributes.set(product, {
    tipo: PRODUCT_TYPES.find((known) => known === sent.tipo) ?? 'simple',
    atributos: asRecord(sent.atributos),
  })
  products.push(product)
  return product
}

export function addProduct(trade: Trade, sent: SentFields): Product {
  if (productsBySku(trade).has(foldForSearch(trimmedText(sent.sku))))
    rejectRequest(409, `Ya hay un producto con el SKU ${trimmedText(sent.sku)}.`)
  return createProduct(trade, sent)
}

/**
 * Updates a product from a file. Empty fields keep their value. If the currency changes, missing amounts are removed.
 */
function updateProduct(product: Product, sent: SentFields, attributes: SentFields) {
  const { name, barcode, line, currency, costCents, priceCents, minimum } = parseProduct(sent)
  if (product.kind === 'service') rejectRequest(409, `${product.sku} es un servicio y no lleva stock.`)
  if (costCents !== null || priceCents !== null) {
    const previous = currency === product.currency ? product : { costCents: null, priceCents: null }
    Object.assign(product, {
      currency,
      costCents: costCents ?? previous.costCents,
      priceCents: priceCents ?? previous.priceCents,
    })
  }
  Object.assign(product, {
    name,
    barcode: barcode || product.barcode,
    line: line || product.line,
    minimum: minimum ?? product.minimum,
    active: true,
  })
  const before = typeAndAttributes.get(product)
  typeAndAttributes.set(product, { tipo: before?.tipo ?? 'simple', atributos: { ...before?.atributos, ...attributes } })
}

/** Imports the rows. A rejected one does not stop the others. Only a new product gets its opening stock. */
export function importProducts(company: Company, rows: SentFields[], actor: string): CatalogImportResult {
  const { trade } = company
  const known = productsBySku(trade)
  const result = { creados: 0, actualizados: 0, errores: [] as unknown[] }

  function importRow(row: SentFields) {
    const atributos = Object.fromEntries(
      ['talle', 'color'].filter((name) => trimmedText(row[name])).map((name) => [name, trimmedText(row[name])]),
    )
    const [key, quantity] = [foldForSearch(trimmedText(row.sku)), asNumber(row.stockInicial) ?? 0]
    const existing = known.get(key)
    if (existing) {
      updateProduct(existing, row, atributos)
      return 'actualizados'
    }
    if (quantity < 0) rejectRequest(400, 'El stock inicial no puede ser negativo.')
    const product = createProduct(trade, { ...row, atributos })
    known.set(key, product)
    if (quantity)
      moveStock(company, [
        {
          product,
          warehouse: ensureMainWarehouse(trade),
          kind: 'entrada',
          quantity,
          reference: 'Stock inicial',
          actor,
        },
      ])
    return 'creados'
  }

  for (const row of rows) {
    try {
      result[importRow(row)] += 1
    } catch (error) {
      if (!(error instanceof HTTPException)) throw error
      result.errores.push({ error: error.message })
    }
  }
  return result
}

/** Changes the prices or the costs, and returns how many products changed. Skips products without that amount. */
export function changeAmountsByPercent(trade: Trade, { categoria, campo, porcentaje }: SentFields): number {
  const percent = asNumber(porcentaje)
  if (!percent || percent <= -100 || percent > 1000)
    rejectRequest(400, 'Escribí un porcentaje mayor que -100 y hasta 1000, que no sea cero.')
  if (campo !== 'precio' && campo !== 'costo') rejectRequest(400, 'Elegí si cambia el precio o el costo.')
  const [field, line] = [
    campo === 'precio' ? 'priceCents' : 'costCents',
    foldForSearch(trimmedText(categoria)),
  ] as const
  const changed = goodsOf(trade).filter(
    (product) => product[field] !== null && (!line || foldForSearch(product.line) === line),
  )
  for (const product of changed) product[field] = Math.round((Number(product[field]) * (100 + percent)) / 100)
  return changed.length
}
