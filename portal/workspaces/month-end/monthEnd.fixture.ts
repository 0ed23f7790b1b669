import type { CloseSummary, ClosingDecision } from '#core/api/closeRecords.ts'
import type { ClientObligations, FirmBoard, FirmClient, FirmObligations } from './firm/records.ts'

export const SUMMARY: CloseSummary = {
  listo_para_cerrar: false,
  porcentaje_cierre: 79.5,
  alertas: 1,
  atenciones: 2,
  informativos: 0,
  areas: [
    {
      id: 'bancos',
      titulo: 'Bancos',
      resumen: '1 tema abierto',
      estado: 'alerta',
      ruta: '/bancos/cuentas',
      items: [{ tono: 'alerta', texto: 'Falta el extracto de **Galicia**', importe: 1500, ruta: '//otro.test/libros' }],
    },
    {
      id: 'pagos',
      titulo: 'Pagos',
      resumen: '1 tema abierto',
      estado: 'atencion',
      items: [{ tono: 'atencion', texto: 'Una compra vencida', importe: null, ruta: '/compras' }],
    },
    { id: 'stock', titulo: 'Stock', resumen: 'Nada pendiente', estado: 'ok', items: [] },
  ],
}

export const DECISION: ClosingDecision = {
  id: 'cheque/1',
  estado: 'pendiente',
  severidad: 'alerta',
  titulo: 'Cheque rechazado',
  area: 'cobros',
  importeCentavos: 1500,
}

const TILOS = { org_id: 'tilos', nombre: 'Los Tilos', pais: 'Argentina', moneda: 'ARS', actual: false }

export const CLIENT: FirmClient = {
  ...TILOS,
  semaforo: 'alerta',
  alertas: 1,
  atenciones: 2,
  porcentaje_cierre: 0,
  areas: SUMMARY.areas,
  hallazgos: [{ texto: 'Falta el extracto de **Galicia**' }],
}

export const BOARD: FirmBoard = {
  resumen: { total: 2, al_dia: 1, con_alertas: 1, decisiones_pendientes: 3, promedio_cierre: 50 },
  clientes: [CLIENT, { ...CLIENT, org_id: 'ribera', nombre: 'Ribera', pais: 'Perú', semaforo: 'ok', actual: true }],
  contadores: [],
}

export function sampleFilings(...states: string[]): ClientObligations {
  const missing = states.filter((state) => state === 'faltante').length
  return {
    ...TILOS,
    faltantes_doc: missing,
    completadas: 0,
    total: states.length,
    mensaje_reclamo: missing ? 'Faltan IVA & sueldos' : '',
    obligaciones: states.map((estado, index) => ({
      clave: `f${index}`,
      corto: `F${index}`,
      titulo: `Formulario ${index}`,
      dia_sugerido: 10 + index,
      estado,
      con_datos_en_brivok: index === 1,
    })),
  }
}

export const sampleFirmMonth = (client: ClientObligations): FirmObligations => ({
  resumen: {
    clientes_con_faltantes: Math.min(1, client.faltantes_doc),
    total_completadas: client.completadas,
    total_obligaciones: client.total,
  },
  clientes: [client],
})
