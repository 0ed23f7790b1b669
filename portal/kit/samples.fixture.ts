import { CUSTOMER_NAMES } from '#demo/company/trade/names.ts'
import { addDays } from '#locale/calendar.ts'

export const LONG_NAME =
  'Cooperativa de Provisión de Obras y Servicios Públicos, Vivienda y Crédito de Villa General Belgrano Limitada'

export { CUSTOMER_NAMES }

export function sampleInvoices(count: number) {
  return Array.from({ length: count }, (_, place) => ({
    number: `00003-${String(place + 1).padStart(8, '0')}`,
    customer: place === 2 ? LONG_NAME : (CUSTOMER_NAMES[place % CUSTOMER_NAMES.length] ?? ''),
    date: addDays('2026-06-18', -Math.floor(place / 14)),
    store: ['Quilmes', 'Avellaneda', 'Lanús'][place % 3] ?? '',
    cents: ((place + 3) * 79_190_113) % 400_000_000,
    change: (((place * 37) % 90) - 37) / 200,
  }))
}

export type SampleInvoice = ReturnType<typeof sampleInvoices>[number]
