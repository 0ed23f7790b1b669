import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { FINAL_CONSUMER } from '../invoice/customers.ts'

export const emptyCustomerSheet: CustomerSheet = {
  customer: { ...FINAL_CONSUMER, name: '', documentType: 80, documentNumber: '' },
  profile: { owner: '', category: '', notes: '', paymentDays: null, parentId: null, contacts: [], sites: [] },
  revision: '',
  parentName: null,
  balances: [],
  history: [],
}

export const formatBalance = (cents: Cents | null | undefined, currency?: string) =>
  formatCents(cents, currency, 'Sin saldo confirmado')
