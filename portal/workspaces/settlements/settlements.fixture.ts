import type {
  SettledTotals,
  SettlementBreakdownRow,
  SettlementsSummary,
  SettlementsWorkspaceData,
} from '#core/api/settlementRecords.ts'
import { settlement } from '#workspaces/shared/settlements/settlement.fixture.ts'

const totals = (gross: number | null, liquidaciones = 1): SettledTotals => {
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

export const group = (
  clave: string,
  nombre: string,
  gross: number | null,
  conciliadas = 1,
): SettlementBreakdownRow => ({
  clave,
  nombre,
  conciliadas,
  ...totals(gross, 2),
})

/** One settlement for each bank state, with examples of all three problems. */
const ROWS = [
  settlement(1),
  settlement(2, { estado_banco: 'atrasada', fecha_acreditacion: null, diferencia_cierre: -12.5, diferencia_ventas: 3 }),
  settlement(3, { estado_banco: 'pendiente', fecha_acreditacion: null, diferencia_ventas: 80 }),
  settlement(4, { estado_banco: 'futuro', fecha_acreditacion: null, neto: null, comprobante: '12/7 A' }),
  settlement(5, { estado_banco: 'sin_banco', fecha_acreditacion: null, comercio: null, tarjeta: null, banco: null }),
  settlement(6, { estado_banco: 'sin_cruzar', fecha_acreditacion: null, comprobante: null, fecha: null, bruto: null }),
]

export const month = (summary: Partial<SettlementsSummary> = {}): SettlementsWorkspaceData => ({
  periodo: { desde: '2026-06-01', hasta: '2026-06-30' },
  resumen: {
    ...totals(6000, ROWS.length),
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
    anterior: totals(5000),
    ...summary,
  },
  alertas: [
    { tipo: 'no_cierran', tono: 'alerta', titulo: 'No cierran', detalle: 'N.º 2.', importe: 12.5, cantidad: 1 },
  ],
  por_sucursal: [group('s-1', 'Lanús', 2000, 2), group('s-2', 'Centro', null), group('x-9', 'Norte', 4000)],
  por_tarjeta: [group('visa', 'Visa', 6000)],
  por_plataforma: [group('GetNet', 'GetNet', 6000)],
  por_dia: [{ fecha: '2026-06-18', ...totals(6000, ROWS.length) }],
  evolucion: [{ mes: '2026-06', ...totals(6000, ROWS.length), bruto: 6000, neto: 5700, descuentos: 300 }],
  filas: ROWS,
  pagina: 1,
  total_paginas: 1,
  total_filas: ROWS.length,
})

export const NO_SETTLEMENTS: SettlementsWorkspaceData = {
  ...month({
    ...totals(null, 0),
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
