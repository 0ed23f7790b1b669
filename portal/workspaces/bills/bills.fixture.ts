import type { InvoicesWorkspaceData, ReceivedBillDetail, ReceivedBillRow } from '#core/api/billRecords.ts'

export const sampleBill = (id: number, rest?: Partial<ReceivedBillRow>): ReceivedBillRow => ({
  platform: 'Edesur',
  ext_id: `gasto-${id}`,
  plataforma_nombre: 'Edesur',
  numero: `N-${id}`,
  estado: 'vencida',
  dias_para_vencer: -3,
  vencimiento: '2026-06-15',
  fecha: '2026-06-03',
  cliente: '4410',
  comercio: 'Quilmes',
  moneda: 'ARS',
  total: 1200.5,
  pagada: false,
  ...rest,
})

export const sampleBillDetail = (row: ReceivedBillRow, rest?: Partial<ReceivedBillDetail>): ReceivedBillDetail => ({
  ...row,
  tipo: null,
  emisor_cuit: null,
  domicilio: null,
  periodo_desde: null,
  periodo_hasta: null,
  lineas: [],
  pago_banco: null,
  ...rest,
})

/** Returns data with the figures of one overdue bill, regardless of `filas`. */
export function sampleBillsData(filas: ReceivedBillRow[], moneda = 'ARS'): InvoicesWorkspaceData {
  const figures = { moneda, facturado: 1200.5, pendiente: 1200.5, vencidas: 1200.5, pagadas: 0, facturas: 1 }
  return {
    clase: 'todas',
    moneda_activa: moneda,
    monedas: [{ ...figures, pendiente_n: 1, vencidas_n: 1, por_vencer_7d: null, facturado_n: 1, pagadas_n: 0 }],
    alertas: [],
    por_proveedor: [{ ...figures, clave: 'edesur', nombre: 'Edesur', vencidas_n: 1 }],
    por_sucursal: [{ ...figures, clave: '__none__', nombre: 'Sin sucursal' }],
    evolucion: [{ ...figures, mes: '2026-06' }],
    agenda: {
      mes: '2026-06',
      hoy: '2026-06-18',
      dias: [],
      feriados: [],
      resumen: { vencido: 1200.5, a_vencer: 0, pagado: 0 },
    },
    filas,
    pagina: 1,
    total_paginas: 1,
    total_filas: filas.length,
    puede_editar_marca: true,
  }
}
