import type { Store } from './records.ts'

/** The busiest store first. An organization with a single legal company has only the stores of `insumos`. */
export const STORES = [
  { id: 'quilmes', company: 'insumos', number: '101', name: 'Quilmes', group: 'Locales', province: 'Buenos Aires' },
  {
    id: 'avellaneda',
    company: 'insumos',
    number: '102',
    name: 'Avellaneda',
    group: 'Locales',
    province: 'Buenos Aires',
  },
  { id: 'mayorista', company: 'insumos', number: '201', name: 'Mayorista', group: 'Empresas', province: 'CABA' },
  { id: 'online', company: 'insumos', number: '301', name: 'Tienda online', group: 'En línea', province: 'CABA' },
  { id: 'lanus', company: 'logistica', number: '103', name: 'Lanús', group: 'Locales', province: 'Buenos Aires' },
] as const satisfies Store[]
