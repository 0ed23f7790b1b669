import type {
  CardSaleRow,
  InstallmentPlanRow,
  SaleDetailRecord,
  SalesBreakdownRow,
  SalesWorkspaceData,
} from '#core/api/cardSaleRecords.ts'

export const sampleSale = (number: number, rest: Partial<CardSaleRow> = {}): CardSaleRow => ({
  platform: 'GetNet',
  ext_id: `op-${number}`,
  plataforma_nombre: 'GetNet',
  terminal: '4410',
  comercio: 'Centro',
  fecha: '2026-06-10',
  fecha_pago: '2026-06-18',
  tarjeta: 'Visa',
  cupon: String(number),
  comprobante: null,
  lote: '31',
  autorizacion: '7788',
  cuotas: 3,
  liquidada: true,
  bruto: 1200,
  alicuota_financiacion: 5.6,
  ...rest,
})

export const sampleSaleDetail = (rest: Partial<SaleDetailRecord> = {}): SaleDetailRecord => ({
  ...sampleSale(1),
  tipo_plan: null,
  costo_financiero: 67.2,
  puede_ver_impuestos: true,
  hermanas: [],
  hermanas_cantidad: 0,
  campana: false,
  cargo_campana: null,
  cuota: null,
  liquidacion: { comprobante: '9001', ext_id: 'liq-1', fecha: '2026-06-18', bruto: 1200, neto: 1100 },
  ...rest,
})

export const sampleSalesGroup = (clave: string, nombre: string, sold: number | null): SalesBreakdownRow => ({
  clave,
  nombre,
  operaciones: 1,
  bruto_vendido: sold,
  ticket_promedio: sold,
  en_cuotas_bruto: sold,
  pct_en_cuotas: sold && 100,
  pct_participacion: sold && 100,
  costo_financiero: null,
  alicuota_financiacion: null,
})

export const sampleInstallmentPlan = (cuotas_num: number | null, sold: number | null): InstallmentPlanRow => ({
  ...sampleSalesGroup(`p${cuotas_num}`, cuotas_num === null ? 'Sin plan' : `${cuotas_num} cuotas`, sold),
  cuotas_num,
})

export const NO_SALES: SalesWorkspaceData = {
  periodo: { desde: '2026-06-01', hasta: '2026-06-30' },
  resumen: {
    operaciones: 0,
    bruto_vendido: null,
    ticket_promedio: null,
    ticket_en_cuotas: null,
    ticket_contado: null,
    en_cuotas_operaciones: 0,
    en_cuotas_bruto: null,
    pct_en_cuotas: null,
    contado_operaciones: 0,
    contado_bruto: null,
    sin_liquidar_operaciones: 0,
    sin_liquidar_bruto: null,
    liquidadas_operaciones: 0,
    pct_liquidadas: null,
    devoluciones_operaciones: 0,
    devoluciones_bruto: null,
    sin_importe: 0,
    anterior: null,
    puede_ver_impuestos: true,
    costo_financiero: null,
    alicuota_financiacion: null,
  },
  por_dia: [],
  por_cuotas: [],
  por_sucursal: [],
  por_tarjeta: [],
  por_plataforma: [],
  evolucion: [],
  alertas: [],
  filas: [],
  pagina: 1,
  total_paginas: 1,
  total_filas: 0,
}

/** Returns the data of one sale on one day. With null as amount, every optional figure is missing. */
export const sampleSalesData = (sold: number | null): SalesWorkspaceData => ({
  ...NO_SALES,
  resumen: {
    ...NO_SALES.resumen,
    operaciones: 1,
    bruto_vendido: sold,
    ticket_promedio: sold,
    ...(sold
      ? { en_cuotas_operaciones: 1, en_cuotas_bruto: sold, liquidadas_operaciones: 1, pct_liquidadas: 100 }
      : { sin_importe: 1, sin_liquidar_operaciones: 1 }),
  },
  por_dia: [{ fecha: '2026-06-10', operaciones: 1, bruto_vendido: sold, ticket_promedio: sold }],
  por_cuotas: [sampleInstallmentPlan(sold && 3, sold)],
  por_sucursal: [sampleSalesGroup('s-1', 'Centro', sold)],
  por_tarjeta: [sampleSalesGroup('visa', 'Visa', sold)],
  por_plataforma: [sampleSalesGroup('GetNet', 'GetNet', sold)],
  alertas: sold
    ? []
    : [{ tipo: 'sin_importe', tono: 'alerta', titulo: 'Sin importe', detalle: 'No suma al total.', cantidad: 1 }],
  filas: [
    sampleSale(1, {
      bruto: sold,
      ...(!sold && { fecha: null, fecha_pago: null, terminal: null, comercio: null, tarjeta: null, cupon: null }),
      ...(!sold && { lote: null, autorizacion: null, cuotas: null, alicuota_financiacion: null, liquidada: false }),
    }),
  ],
  total_filas: 1,
})
