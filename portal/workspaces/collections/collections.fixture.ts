import type { CollectionsWorkspaceData, PayoutRow } from '#core/api/collectionRecords.ts'
import { EVERY_STATE, NO_PAYOUTS, PAYOUT_STATUS, sampleCalendar } from '#widgets/payouts/payouts.fixture.ts'
import { sampleSettlement } from '#workspaces/shared/settlements/settlement.fixture.ts'

const PAYOUTS: PayoutRow[] = [
  { ...sampleSettlement(1), banco_acreditado: 'Banco Galicia' },
  sampleSettlement(2, { estado_banco: 'atrasada', fecha_acreditacion: null, comercio: 'Norte; "el viejo"' }),
  { platform: 'Otra', ext_id: 'x-3', plataforma_nombre: 'Otra', estado_banco: null },
]

const GROUPS = [
  { clave: 's-1', nombre: 'Lanús', liquidaciones: 12, conciliadas: 12, bruto_liquidado: 1000, neto_liquidado: 950.5 },
  { clave: 's-2', nombre: 'Norte', liquidaciones: 3, conciliadas: 1, bruto_liquidado: 4000, neto_liquidado: 3800 },
  { clave: 's-3', nombre: 'Centro', liquidaciones: 0 },
]

export const sampleCollectionsData = (rest: Partial<CollectionsWorkspaceData> = {}): CollectionsWorkspaceData => ({
  estado: PAYOUT_STATUS,
  resumen: { puede_ver_impuestos: true, puede_ver_conciliacion: true, porcentaje_conciliado: 61.4 },
  alertas: [{ tipo: 'atrasadas', tono: 'alerta', titulo: 'No llegaron', detalle: 'N.º 2.', importe: 950, cantidad: 1 }],
  calendario: EVERY_STATE,
  por_plataforma: GROUPS,
  por_sucursal: GROUPS,
  por_tarjeta: GROUPS,
  evolucion: [
    { mes: '2026-05', liquidaciones: 1, bruto: -100, neto: -95 },
    { mes: '2026-06', liquidaciones: 15, bruto: 5000, neto: 4750.5, alicuota_efectiva: 5 },
  ],
  filas: PAYOUTS,
  pagina: 1,
  total_paginas: 1,
  total_filas: PAYOUTS.length,
  ...rest,
})

export const WITHOUT_RIGHTS = sampleCollectionsData({ resumen: { porcentaje_conciliado: null } })

export const NOTHING_YET = sampleCollectionsData({
  estado: NO_PAYOUTS,
  calendario: sampleCalendar({}),
  alertas: [],
  evolucion: [],
  filas: [],
  total_filas: 0,
  por_plataforma: [],
  por_sucursal: [],
  por_tarjeta: [],
})
