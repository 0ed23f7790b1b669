import type {
  AccountStatement,
  CurrentAccountRow,
  CurrentAccountsWorkspaceData,
  OpenDocument,
} from '#core/api/currentAccountRecords.ts'

export const sampleAccount = (id: string, more: Partial<CurrentAccountRow> = {}): CurrentAccountRow => ({
  tipo: 'clientes',
  id,
  moneda: 'ARS',
  nombre: id,
  cuit: '30-71234567-1',
  tramo: 'd31_60',
  facturado: 5000,
  cobrado: 3300,
  saldo: 1700,
  vencido: 1500,
  pendientes: 2,
  comprobantes: 5,
  ultimo_movimiento: '2026-11-02',
  ...more,
})

export const sampleAccountsData = (
  filas: CurrentAccountRow[],
  more: Partial<CurrentAccountsWorkspaceData> = {},
): CurrentAccountsWorkspaceData => ({
  tipo: filas[0]?.tipo ?? 'clientes',
  moneda_activa: 'ARS',
  monedas: ['ARS', 'USD'],
  hoy: '2026-11-20',
  aging: { vigente: 200, d1_30: 0, d31_60: 1499, d61_90: 0, d90_mas: 1 },
  resumen: {
    saldo_total: 1700,
    vencido_total: 1500,
    por_vencer_total: 200,
    cobrado_total: 3300,
    facturado_total: 5000,
    contrapartes_con_saldo: 1,
    comprobantes_pendientes: 2,
    contrapartes_vencidas: 1,
  },
  filas,
  pagina: 1,
  total_paginas: 1,
  total_filas: filas.length,
  ...more,
})

export const LATE: OpenDocument = {
  id: 'a/1',
  tipo: 'FA',
  numero: '0001',
  fecha: '2026-09-10',
  vencimiento: '2026-10-10',
  saldo: 1500,
  dias_atraso: 41,
}
export const UNDATED: OpenDocument = {
  ...LATE,
  id: 'a2',
  numero: '0002',
  vencimiento: null,
  saldo: 200,
  dias_atraso: 0,
}

export const sampleStatement = (
  abiertos: OpenDocument[],
  more: Partial<AccountStatement['contraparte']> = {},
): AccountStatement => ({
  contraparte: {
    nombre: 'Alba',
    cuit: '30-71234567-1',
    email: null,
    telefono: null,
    saldo: 1700,
    vencido: 1500,
    moneda: 'ARS',
    ...more,
  },
  abiertos,
  movimientos: [],
  puede_registrar: true,
})
