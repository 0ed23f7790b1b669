import type { AccountRow, AccountsPayload, TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { LONG_NAME } from '#kit/samples.fixture.ts'

const SALE = { concepto: 'Factura · Hotel Mirador', fecha: '2026-06-17', valor: 500.5 }
const CHECK = { concepto: 'Cheque · Camiones del Sur', fecha: '2026-06-19', valor: 2000 }

const bucket = (day: string, entradas: number, salidas: number, saldo: number) => ({
  desde: day,
  hasta: day,
  entradas,
  salidas,
  neto: entradas - salidas,
  saldo,
})

export const PROJECTION: TreasuryProjectionData = {
  horizonte: 30,
  agrupar: 'dia',
  hasta: '2026-07-17',
  saldo_inicial: 1000,
  saldo_final: -499.5,
  flujo_neto: -1499.5,
  entradas: 500.5,
  salidas: 2000,
  saldos: [
    { banco: 'Banco Galicia', cuenta: '4021-7', fecha: '2026-06-17', saldo: 1000 },
    { banco: LONG_NAME, cuenta: null, fecha: null, saldo: null },
  ],
  tramos: [
    { ...bucket('2026-06-17', 500.5, 0, 1500.5), movimientos: [{ ...SALE, tipo: 'entrada' }] },
    bucket('2026-06-18', 0, 0, 1500.5),
    { ...bucket('2026-06-19', 0, 2000, -499.5), movimientos: [{ ...CHECK, tipo: 'salida' }] },
  ],
  mayores_entradas: [SALE],
  mayores_salidas: [CHECK],
  vencido_sin_pagar: { cantidad: 1, importe: 320 },
  vencidas_lista: [{ vencimiento: '2026-06-02', plataforma_nombre: 'Edesur', numero: 'F-88', importe: 320 }],
  primer_saldo_negativo: '2026-06-19',
  avisos: ['Una cuenta no informó su saldo.'],
}

export const WITHOUT_BALANCE: TreasuryProjectionData = {
  ...PROJECTION,
  saldo_inicial: null,
  saldo_final: null,
  saldos: [],
  tramos: PROJECTION.tramos.map(({ saldo, ...flows }) => flows),
  vencido_sin_pagar: { cantidad: 0, importe: 0 },
  vencidas_lista: [],
  primer_saldo_negativo: null,
  avisos: [],
}

const account = (banco: string, estado: string, more?: Partial<AccountRow>): AccountRow => ({
  plataforma: banco,
  banco,
  cuenta: 'Cuenta corriente 4021-7',
  saldo: 24_180_455.2,
  moneda: 'ARS',
  saldo_fecha: '2026-06-17',
  ingresos_mes: 31_400_000,
  egresos_mes: 0,
  estado,
  estado_texto: 'Lo que el servidor dice de la conexión.',
  ultimo_movimiento: '2026-06-08',
  ...more,
})

export const ACCOUNTS: AccountsPayload = {
  cuentas: [
    account('Galicia', 'al_dia'),
    account('Santander', 'atrasada', { moneda: 'USD', saldo: -3480 }),
    account('BBVA', 'clave'),
    account('Macro', 'verificacion', { saldo: null, ingresos_mes: 0 }),
    account('Provincia', 'falla'),
    account(LONG_NAME, 'por_archivo'),
    account('Nacion', 'inactiva'),
    account('Credicoop', 'embargada'),
  ],
  total_por_moneda: [
    { moneda: 'ARS', saldo: 145_082_731.2, cuentas: 6, incompleto: true },
    { moneda: 'USD', saldo: -3480, cuentas: 1, incompleto: false },
    { moneda: 'EUR', saldo: 0, cuentas: 0, incompleto: true },
  ],
}
