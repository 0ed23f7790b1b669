import { createSearchMatcher } from '#base/text.ts'
import type { InvoicingProduct } from '#core/api/invoicing/setupRecords.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { NO_VAT_LABELS, type Vat } from '../invoice/vatChoice.ts'

export const KIND_LABELS = { product: 'Producto', service: 'Servicio' }

export const CATALOGUE_FILTERS = [
  { value: 'all', label: 'Todos' },
  { value: 'product', label: 'Productos' },
  { value: 'service', label: 'Servicios' },
  { value: 'inactive', label: 'Desactivados' },
] as const

export type CatalogueFilter = (typeof CATALOGUE_FILTERS)[number]['value']

export function filterProducts(products: InvoicingProduct[], filter: CatalogueFilter, search: string) {
  const matchesSearch = createSearchMatcher(search)
  return products.filter(
    ({ name, sku, unit, kind, active }) =>
      (filter === 'all' || filter === (active === false ? 'inactive' : kind)) && matchesSearch(name, sku, unit),
  )
}

export function productVatLabel({ taxType, vatBp }: Vat) {
  if (taxType === 'exempt' || taxType === 'untaxed') return NO_VAT_LABELS[taxType]
  return vatBp == null ? 'IVA sin informar' : `IVA ${formatNumber(vatBp / 100, 2)}%`
}
