import type { Customer } from '#core/api/invoicing/setupRecords.ts'

// ARCA's codes, in the order in which the selects show them.

export const DOCUMENT_TYPES = [
  { id: 80, name: 'CUIT' },
  { id: 86, name: 'CUIL' },
  { id: 96, name: 'DNI' },
  { id: 99, name: 'Sin identificar' },
]

export const VAT_CONDITIONS = [
  { id: 1, name: 'Responsable inscripto' },
  { id: 4, name: 'Exento' },
  { id: 5, name: 'Consumidor final' },
  { id: 6, name: 'Monotributo' },
  { id: 7, name: 'No categorizado' },
  { id: 8, name: 'Proveedor del exterior' },
  { id: 9, name: 'Cliente del exterior' },
  { id: 15, name: 'No alcanzado' },
  { id: 16, name: 'Monotributo promovido' },
]

export const vatConditionName = (id: number | undefined) =>
  VAT_CONDITIONS.find((condition) => condition.id === id)?.name ?? 'Sin condición'

/** The customer on an invoice to an anonymous buyer, who is not in the list of customers. */
export const FINAL_CONSUMER: Readonly<Customer> = {
  id: '',
  name: 'Consumidor Final',
  documentType: 99,
  documentNumber: '0',
  vatCondition: 5,
  address: '',
  email: '',
  phone: '',
  active: true,
}
