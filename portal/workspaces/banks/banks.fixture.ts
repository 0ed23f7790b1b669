import type { BankAccount, BankCurrencyTotals, BankMovement, BanksData } from '#core/api/bankRecords.ts'
import type { BankMatch } from '#core/api/invoicing/listRecords.ts'

export const sampleBankAccount = (key: string, saldo: number | null, more?: Partial<BankAccount>): BankAccount => ({
  key,
  saldo,
  banco: 'Banco Galicia',
  plataforma: 'Galicia',
  cuenta: `Cuenta ${key}`,
  moneda: 'ARS',
  ingresos: 300_000,
  egresos: 40_000,
  movimientos: 4,
  conectado: true,
  ...more,
})

export const sampleBankMovement = (
  descripcion: string,
  importe: number | null,
  more?: Partial<BankMovement>,
): BankMovement => ({
  descripcion,
  importe,
  fecha: '2026-05-02',
  banco: 'Banco Galicia',
  cuenta: 'Cuenta 1',
  moneda: 'ARS',
  saldo: importe === null ? null : 900_000,
  ...more,
})

export const sampleBankMatch = (customerName: string, more?: Partial<BankMatch>): BankMatch => ({
  id: customerName,
  customerName,
  description: `Transferencia de ${customerName}`,
  invoiceId: 'f/1',
  voucherLabel: 'Factura A',
  voucherNumber: '0003-12',
  confidence: 'exact',
  reason: 'Mismo importe.',
  platformLabel: 'Galicia',
  movementDate: '2026-05-02',
  amountCents: 150_000,
  outstandingCents: 150_000,
  currency: 'ARS',
  ...more,
})

export const PESOS: BankCurrencyTotals = {
  moneda: 'ARS',
  saldo: null,
  saldoParcial: 900_000,
  cuentasConSaldo: 1,
  cuentas: 2,
  ingresos: 300_000,
  egresos: 40_000,
  sinImporte: 1,
}
export const DOLLARS = { ...PESOS, moneda: 'USD', saldo: 7000, saldoParcial: 7000, cuentas: 1, sinImporte: 0 }

export const REPORT: BanksData = {
  periodo: { desde: '2026-05-01', hasta: '2026-05-31' },
  cuentas: [
    sampleBankAccount('1', 900_000, { empresa: 'Sur S.A.', cbu: '0070000000000000004321', fechaSaldo: '2026-05-31' }),
    sampleBankAccount('2', 7000, { moneda: 'USD', alias: 'SUR.DOLARES' }),
    sampleBankAccount('3', null, { banco: 'Banco Macro', plataforma: 'Macro', conectado: false }),
  ],
  totales: [PESOS, DOLLARS],
  bancos: [
    { plataforma: 'Galicia', nombre: 'Banco Galicia' },
    { plataforma: 'Macro', nombre: 'Banco Macro' },
  ],
  movimientos: [
    sampleBankMovement('Transferencia de Ana', 150_000, { referencia: '8812', empresa: 'Sur S.A.' }),
    sampleBankMovement('Transferencia de Beto', 150_000),
    sampleBankMovement('Comisión', -40_000),
    sampleBankMovement('Ajuste de saldo', null),
  ],
  cantidad: 4,
  pagina: 1,
  paginas: 1,
  dias: [{ fecha: '2026-05-02', moneda: 'ARS', ingresos: 300_000, egresos: 40_000 }],
  impuestos: [{ codigo: 'm', nombre: 'Mantenimiento', grupo: 'comision', cantidad: 1, importe: -40_000 }],
  puedeExportar: true,
}
