import type {
  SettledTotals,
  SettlementBreakdownRow,
  SettlementsSummary,
  SettlementsWorkspaceData,
} from '#core/api/settlementRecords.ts'
import { sampleSettlement } from '#workspaces/shared/settlements/settlement.fixture.ts'

const sampleTotals = (gross: number | null, liquidaciones = 1): SettledTotals => {
  const part = (percent: number) => gross && (gross * percent) / 100
  return {
    liquidaciones,
    bruto_liquidado: gross,
    neto_liquidado: part(95),
    total_descontado: part(5),
    comisiones: part(3),
    impuestos: part(2),
    alicuota_efectiva: gross && 5,
  }
}

export const sampleSettlementGroup = (
  clave: string,
  nombre: string,
  gross: number | null,
  conciliadas = 1,
): SettlementBreakdownRow => ({
  clave,
  nombre,
  conciliadas,
  ...sampleTotals(gross, 2),
})

/** One settlement for each bank state, with examples of all three problems. */
const ROWS = [
  sampleSettlement(1),
  sampleSettlement(2, {
    estado_banco: 'atrasada',
    fecha_acreditacion: null,
    diferencia_cierre: -12.5,
    diferencia_ventas: 3,
  }),
  sampleSettlement(3, { estado_banco: 'pendiente', fecha_acreditacion: null, diferencia_ventas: 80 }),
  sampleSettlement(4, { estado_banco: 'futuro', fecha_acreditacion: null, neto: null, comprobante: '12/7 A' }),
  sampleSettlement(5, {
    estado_banco: 'sin_banco',
    fecha_acreditacion: null,
    comercio: null,
    tarjeta: null,
    banco: null,
  }),
  sampleSettlement(6, {
    estado_banco: 'sin_cruzar',
    fecha_acreditacion: null,
    comprobante: null,
    fecha: null,
    bruto: null,
  }),
]

export const sampleSettlementsData = (summary: Partial<SettlementsSummary> = {}): SettlementsWorkspaceData => ({
  periodo: { desde: '2026-06-01', hasta: '2026-06-30' },
  resumen: {
    ...sampleTotals(6000, ROWS.length),
    pct_neto_bruto: 95,
    comisiones_pct: 3,
    impuestos_pct: 2,
    sin_importe: 1,
    con_diferencia: 1,
    conciliadas: 1,
    conciliadas_neto: 950,
    pendientes_banco: 4,
    pendientes_neto: 2850,
    porcentaje_conciliado: 16.7,
    puede_ver_impuestos: true,
    puede_ver_conciliacion: true,
    anterior: sampleTotals(5000),
    ...summary,
  },
  alertas: [
    { tipo: 'no_cierran', tono: 'alerta', titulo: 'No cierran', detalle: 'N.º 2.', importe: 12.5, cantidad: 1 },
  ],
  por_sucursal: [
    sampleSettlementGroup('s-1', 'Lanús', 2000, 2),
    sampleSettlementGroup('s-2', 'Centro', null),
    sampleSettlementGroup('x-9', 'Norte', 4000),
  ],
  por_tarjeta: [sampleSettlementGroup('visa', 'Visa', 6000)],
  por_plataforma: [sampleSettlementGroup('GetNet', 'GetNet', 6000)],
  por_dia: [{ fecha: '2026-06-18', ...sampleTotals(6000, ROWS.length) }],
  evolucion: [{ mes: '2026-06', ...sampleTotals(6000, ROWS.length), bruto: 6000, neto: 5700, descuentos: 300 }],
  filas: ROWS,
  pagina: 1,
  total_paginas: 1,
  total_filas: ROWS.length,
})

export const NO_SETTLEMENTS: SettlementsWorkspaceData = {
  ...sampleSettlementsData({
    ...sampleTotals(null, 0),
    pct_neto_bruto: null,
    comisiones_pct: null,
    impuestos_pct: null,
    sin_importe: 0,
    con_diferencia: 0,
    conciliadas: 0,
    conciliadas_neto: null,
    pendientes_banco: 0,
    pendientes_neto: null,
    porcentaje_conciliado: null,
  }),
  alertas: [],
  por_sucursal: [],
  por_tarjeta: [],
  por_plataforma: [],
  por_dia: [],
  evolucion: [],
  filas: [],
  total_filas: 0,
}
