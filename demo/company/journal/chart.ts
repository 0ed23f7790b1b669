import type { BankAccount } from '../money/records.ts'
import type { AccountId } from '../trade/accounts.ts'
import type { LedgerAccount } from './records.ts'

const TYPES = ['activo', 'pasivo', 'pn', 'ingreso', 'egreso'] as const

const GROUPS: Record<string, string> = {
  '1': 'Activo',
  '1.1': 'Caja y bancos',
  '1.2': 'Inversiones',
  '1.3': 'Créditos por ventas',
  '1.4': 'Créditos fiscales',
  '1.5': 'Bienes de cambio',
  '2': 'Pasivo',
  '2.1': 'Deudas comerciales',
  '2.2': 'Deudas fiscales',
  '3': 'Patrimonio neto',
  '3.1': 'Capital y resultados',
  '4': 'Ingresos',
  '4.1': 'Ventas netas',
  '5': 'Costos y gastos',
  '5.1': 'Costo de ventas',
  '5.2': 'Gastos de administración',
  '5.3': 'Gastos de comercialización',
  '5.4': 'Resultados financieros',
}

/** The accounts that automatic entries use, by id. The banks' follow the first. */
const POSTABLE = {
  caja: ['1.1.01', 'Caja'],
  fondos: ['1.2.01', 'Fondos comunes de inversión'],
  deudores: ['1.3.01', 'Deudores por ventas'],
  'cheques-en-cartera': ['1.3.02', 'Cheques en cartera'],
  'tarjetas-a-cobrar': ['1.3.03', 'Tarjetas y billeteras a cobrar'],
  'iva-credito': ['1.4.01', 'IVA crédito fiscal'],
  'retenciones-sufridas': ['1.4.02', 'Retenciones y percepciones sufridas'],
  mercaderias: ['1.5.01', 'Mercaderías'],
  proveedores: ['2.1.01', 'Proveedores'],
  'gastos-a-pagar': ['2.1.02', 'Gastos a pagar'],
  'cheques-emitidos': ['2.1.03', 'Cheques diferidos a pagar'],
  'iva-debito': ['2.2.01', 'IVA débito fiscal'],
  'retenciones-a-depositar': ['2.2.02', 'Retenciones a depositar'],
  capital: ['3.1.01', 'Capital social'],
  resultados: ['3.1.02', 'Resultados no asignados'],
  ventas: ['4.1.01', 'Ventas facturadas'],
  'ventas-con-tarjeta': ['4.1.02', 'Ventas con tarjeta'],
  compras: ['5.1.01', 'Compras de mercaderías'],
  sueldos: ['5.2.01', 'Sueldos y cargas sociales'],
  alquileres: ['5.2.02', 'Alquileres'],
  servicios: ['5.2.03', 'Servicios y software'],
  fletes: ['5.3.01', 'Fletes'],
  aranceles: ['5.3.02', 'Aranceles y costos de tarjetas'],
  impuestos: ['5.3.03', 'Impuestos y tasas'],
  'gastos-bancarios': ['5.4.01', 'Gastos bancarios'],
  'diferencias-de-cambio': ['5.4.02', 'Diferencias de cambio'],
} satisfies Record<string, [code: string, name: string]>

export type LedgerId = keyof typeof POSTABLE | AccountId

/** The chart that the automatic entries count on, in the order of its codes. Ids are unique within a legal company. */
export function standardChart(company: string, banks: BankAccount[]): LedgerAccount[] {
  function account(id: string, code: string, name: string): LedgerAccount {
    const type = TYPES[Number(code[0]) - 1] ?? 'activo'
    const postable = !(code in GROUPS)
    return {
      id,
      company,
      code,
      name,
      type,
      nature: type === 'activo' || type === 'egreso' ? 'D' : 'A',
      postable,
      active: true,
      monetary: (type === 'activo' || type === 'pasivo') && !code.startsWith('1.5'),
      heading: postable ? (GROUPS[code.slice(0, 3)] ?? '') : '',
      externalCode: '',
    }
  }
  return [
    ...Object.entries(GROUPS).map(([code, name]) => account(`grupo-${code}`, code, name)),
    ...Object.entries(POSTABLE).map(([id, [code, name]]) => account(id, code, name)),
    ...banks
      .filter((bank) => bank.company === company)
      .map(({ id, bank, name }, at) => account(id, `1.1.0${at + 2}`, `${bank}, ${name.toLowerCase()}`)),
  ].sort((a, b) => a.code.localeCompare(b.code))
}
