import { trackCompany } from '#core/api/companySwitch.ts'
import { commonErrorText } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer } from '#core/api/invoicing/setupRecords.ts'
import { UNIDENTIFIED_DOCUMENT } from '../../shared/CustomerPicker.tsx'
import { vatConditionName } from '../invoice/customers.ts'
import { saveCsv } from '../parts/csvExport.ts'

export const CUSTOMER_STATUS_FILTERS = [
  { value: 'active', label: 'Activos' },
  { value: 'inactive', label: 'Desactivados' },
  { value: 'all', label: 'Todos' },
]

type CustomerSearch = { q: string; active: string; page: number }

const CSV_HEAD = ['Nombre', 'Documento', 'Condición IVA', 'Correo', 'Teléfono', 'Domicilio', 'Estado']

const toCsvLine = (customer: Customer) => [
  customer.name,
  customer.documentType === UNIDENTIFIED_DOCUMENT ? '' : customer.documentNumber,
  vatConditionName(customer.vatCondition),
  customer.email ?? '',
  customer.phone ?? '',
  customer.address ?? '',
  customer.active ? 'Activo' : 'Desactivado',
]

/**
 * Exports all pages of the search. If a page fails, no file is saved. A customer who moves to another page between two
 * requests is exported only once.
 */
export async function exportCustomersCsv(search: CustomerSearch) {
  const found = new Map<string, Customer>()
  const isSameCompany = trackCompany()
  for (let page = 1, last = 1; page <= last; page += 1) {
    const { items, pages } = await invoicingApi.customers({ ...search, page })
    for (const customer of items) found.set(customer.id, customer)
    last = pages ?? 1
  }
  if (!isSameCompany()) throw new Error(commonErrorText('c.otra_empresa'))
  saveCsv([CSV_HEAD, ...[...found.values()].map(toCsvLine)], 'clientes.csv')
}
