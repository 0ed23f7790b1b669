import { CUSTOMER_NAMES } from '#demo/company/trade/names.ts'
import { addDays } from '#locale/calendar.ts'

export const LONG_NAME =
  'Cooperativa de Provisión de Obras y Servicios Públicos, Vivienda y Crédito de Villa General Belgrano Limitada'

export { CUSTOMER_NAMES }

export function createSampleInvoices(count: number) {
  return Array.from({ length: count }, (_, index) => ({
    number: `00003-${String(index + 1).padStart(8, '0')}`,
    customer: index === 2 ? LONG_NAME : (CUSTOMER_NAMES[index % CUSTOMER_NAMES.length] ?? ''),
    date: addDays('2026-06-18', -Math.floor(index / 14)),
    store: ['Quilmes', 'Avellaneda', 'Lanús'][index % 3] ?? '',
    cents: ((index + 3) * 79_190_113) % 400_000_000,
    change: (((index * 37) % 90) - 37) / 200,
  }))
}

export type SampleInvoice = ReturnType<typeof createSampleInvoices>[number]
