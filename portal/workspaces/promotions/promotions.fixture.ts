/*
 * Sample data for the promotions tests, built from a few shared constants so that the plan,
 * operations, groups and summary agree with each other. The numbers fit together: 100 + 21 + 10
 * and the 2.1 of iva_tasa_directa make 133.1, which is 13.31 % of the 1000 sold.
 */
import type { PromotedSaleRow, PromotionPlanRow, PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'

/** Costs are negative here, as some platforms report them. */
const COSTS = {
  costo_financiero: -100,
  iva_costo_financiero: -21,
  tasa_directa: -10,
  costo_total: -133.1,
  alicuota_efectiva: 13.31,
}
const SOLD = { bruto: 1000, operaciones: 1 }
const NAMES = {
  plataforma_nombre: 'GetNet',
  plan_nombre: 'Cuota Simple 3 para pequeñas y medianas empresas',
  tarjeta: 'Visa',
  cuotas: 3,
  tasa_plan: 10,
}
/**
 * The single group in each breakdown holds all sales, hence 100 percent.
 */
const GROUP = { ...COSTS, ...SOLD, pct_participacion: 100 }

export const PLAN: PromotionPlanRow = {
  ...NAMES,
  ...COSTS,
  ...SOLD,
  clave: 'simple-3',
  plataforma: 'GetNet',
  alicuota_min: 12.1,
  alicuota_max: 13.31,
  fuera_de_habitual: 1,
}

/**
 * The number ends up in ext_id and cupon alone, so two operations differ by nothing else. The
 * effective rate of 13.31 is above the usual 12.1, in line with atipico.
 */
export const sampleOperation = (number: number): PromotedSaleRow => ({
  ...NAMES,
  ...COSTS,
  platform: 'GetNet',
  ext_id: `op-${number}`,
  cupon: String(number),
  fecha: '2026-06-10',
  atipico: true,
  campana: false,
  bruto: 1000,
  iva_tasa_directa: -2.1,
  alicuota_habitual: 12.1,
  comercio: null,
})

/**
 * seesCosts changes just the permission flag. The costs stay in the data, so a test with false
 * shows that the code itself leaves them out.
 */
export const samplePromotionsData = (seesCosts = true): PromotionsWorkspaceData => ({
  resumen: {
    ...COSTS,
    bruto_en_promocion: 1000,
    operaciones: 1,
    participacion_ventas: 25,
    iva_tasa_directa: -2.1,
    cargo_campana: null,
    tasa_promedio_informada: 10,
    con_costo_operaciones: 1,
    fuera_de_habitual: 1,
    campanas_operaciones: 0,
    puede_ver_impuestos: seesCosts,
    anterior: null,
  },
  mix_cuotas: [
    { clave: '1', etiqueta: '1 pago', bruto: 0, operaciones: 0, alicuota_efectiva: null },
    { clave: '2_3', etiqueta: '2 a 3 cuotas', ...SOLD, alicuota_efectiva: 13.31 },
  ],
  por_plan: [PLAN],
  por_sucursal: [{ ...GROUP, clave: 's-1', nombre: 'Centro' }],
  por_tarjeta: [{ ...GROUP, clave: 'Visa', nombre: 'Visa' }],
  por_plataforma: [{ ...GROUP, clave: 'GetNet', nombre: 'GetNet' }],
  por_campana: [],
  evolucion: [{ mes: '2026-06', ...SOLD, ...COSTS }],
  alertas: [
    { tipo: 'costo_atipico', tono: 'alerta', titulo: 'Tasa atípica', detalle: 'Supera la del plan.', cantidad: 1 },
  ],
  filas: [sampleOperation(1)],
  pagina: 1,
  total_paginas: 1,
  total_filas: 1,
})
