/*
 * Provides sample checks and workspace data for tests. A detail record extends the sample row, and
 * the workspace data wraps given rows in a copy of the empty workspace. Overrides are spread last,
 * so they win even when they are null. Tests compare literal values from here, so changing a
 * default can break them.
 */
import type { CheckDetailRecord, CheckRecord, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { addMonths } from '#locale/calendar.ts'

/**
 * A fixed day keeps the results independent of the clock.
 */
const TODAY = '2026-06-18'

/**
 * The dates and day counts agree by hand: from 2026-06-18 to 2026-07-18 is 30 days. Overriding
 * `fecha` does not update `plazo_dias` or `dias_para_vencer`.
 */
export const sampleCheck = (number: number, rest: Partial<CheckRecord> = {}): CheckRecord => ({
  platform: 'Galicia',
  ext_id: `c-${number}`,
  numero: `${number}`,
  banco_nombre: 'Banco Galicia',
  cuenta: null,
  fecha: '2026-07-18',
  fecha_emision: TODAY,
  plazo_dias: 30,
  dias_para_vencer: 30,
  banco_emisor: null,
  tipo: 'CPD',
  direccion: 'recibido',
  estado_raw: 'En custodia',
  estado_grupo: 'activo',
  conciliado: false,
  emitido_a: 'Insumos',
  emitido_a_doc: '30-1',
  emisor: 'Taller Sur',
  emisor_cuit: '30-2',
  concepto: null,
  importe: 1234.5,
  ...rest,
})

/**
 * The base is check 1, so overriding `numero` leaves `ext_id` at 'c-1'. The issuer's name differs
 * from the row's 'Taller Sur' and has a comma, which exercises the quoting in CSV files.
 */
export const sampleCheckDetail = (rest: Partial<CheckDetailRecord> = {}): CheckDetailRecord => ({
  ...sampleCheck(1),
  emitido_a_doc_tipo: 'CUIT',
  emisor_razon_social: 'Taller Sur, S.A.',
  emisor_cuenta: null,
  sucursal: '12',
  emisor_cbu: null,
  cmc7: null,
  motivo_pago: 'Varios',
  sociedad: null,
  observaciones: null,
  fecha_deposito: null,
  fecha_conciliacion: null,
  fecha_ult_modificacion: null,
  ...rest,
})

/**
 * sampleChecksData copies this only at the top level and in `resumen`. Other nested values, such
 * as `agenda`, are shared, so a test must not modify them.
 */
export const NO_CHECKS: ChecksWorkspaceData = {
  hoy: TODAY,
  mes_agenda: '2026-06',
  alertas: [],
  filas: [],
  pagina: 1,
  limite: 50,
  total_filas: 0,
  por_banco: [],
  por_estado: [],
  por_mes: [],
  resumen: {
    total_n: 0,
    activos_n: 0,
    recibidos_n: 0,
    emitidos_n: 0,
    cpd_n: 0,
    cc_n: 0,
    pendientes_n: 0,
    pagados_n: 0,
    vencen_7d_n: 0,
    vencen_hoy_n: 0,
    vencidos_sin_pagar_n: 0,
    rechazados_n: 0,
    activos_importe: null,
    vencen_7d_importe: null,
    pendientes_importe: null,
    rechazados_importe: null,
  },
  agenda: { mes: '2026-06', hoy: TODAY, dias: [], feriados: [], resumen: { vencido: 0, a_vencer: 0, pagado: 0 } },
}

/** Returns a portfolio with data for 24 months up to July 2026. */
export const sampleChecksData = (filas: CheckRecord[]): ChecksWorkspaceData => ({
  ...NO_CHECKS,
  filas,
  total_filas: filas.length,
  resumen: { ...NO_CHECKS.resumen, total_n: filas.length, activos_n: filas.length, cpd_n: 4, vencen_7d_n: 2 },
  por_estado: [{ clave: 'En custodia', grupo: 'activo', cantidad: filas.length, pct_participacion: 0.4, importe: 10 }],
  por_mes: Array.from({ length: 24 }, (_, at) => ({
    mes: addMonths('2024-08', at),
    cantidad: 2,
    total: 1000 * at + 500,
    activos: 500,
    pendientes: 0,
    pagados: 1000 * at,
    rechazados: 0,
  })),
})

/**
 * Covers the cases of CheckDueBadge. The days -3, 0 and 7 give overdue by 3, due today and due in
 * 7, while 8 and null give no badge. The sixth check is 30 days past its date but paid, so it has
 * none either.
 */
export const ALL_BADGES = sampleChecksData([
  ...[-3, 0, 7, 8, null].map((days, at) => sampleCheck(at + 1, { dias_para_vencer: days })),
  sampleCheck(6, { dias_para_vencer: -30, estado_grupo: 'pagado', estado_raw: 'Acreditado', conciliado: true }),
])
