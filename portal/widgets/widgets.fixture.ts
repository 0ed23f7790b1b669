import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { Amount, TablePayload, WidgetPayload, WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import { addDays, addMonths } from '#locale/calendar.ts'

export function sampleWidget(tipo: string, titulo: string, datos?: WidgetPayload, fuente?: WidgetSource): WidgetRecord {
  return { id: 'w1', tipo, titulo, ancho: 2, posicion: 0, seccion_id: 'ventas', datos, fuente }
}

/** Returns values that rise and fall, the same every time. */
export const sampleValues = (length: number, size: number, phase = 0) =>
  Array.from({ length }, (_, index) =>
    Math.round(
      size * (0.7 + (0.3 * index) / length + 0.12 * Math.sin(index * 1.3 + phase) + 0.08 * Math.sin(index / 3)),
    ),
  )

export const sampleMonths = (length: number) => Array.from({ length }, (_, index) => addMonths('2025-07', index))
export const sampleDays = (length: number) => Array.from({ length }, (_, index) => addDays('2025-07-02', index))

export const samplePoints = (keys: string[], values: Amount[]): WidgetPoint[] =>
  keys.map((clave, index) => ({ clave, valor: values[index] ?? null, cantidad: 12 + 7 * index, ref: clave }))

export const STORES = ['Quilmes', 'Avellaneda', 'Mayorista', 'Tienda online', 'Lanús']
const STATES = ['vencida', 'hoy', 'semana', 'futura', 'pagada', 'en disputa']

export function sampleTable(length: number): TablePayload {
  const filas = sampleValues(length, 840_000).map((neto, index) => ({
    fecha: addDays('2026-06-30', -(index % 400)),
    plataforma: ['Edesur', 'Metrogas', 'AySA'][index % 3],
    comprobante: `F-${1000 + index}`,
    comercio: STORES[index % STORES.length],
    estado: STATES[index % STATES.length],
    neto: index === 2 ? null : neto,
    _ref: { plataforma: 'Edesur', entidad: 'facturas', ext_id: `${index}` },
    _marca: index % 6 === 4 ? ('pagada' as const) : null,
    _conciliada: index % 12 === 10,
  }))
  return {
    columnas: [
      { clave: 'fecha', titulo: 'Vence', tipo: 'fecha' },
      { clave: 'plataforma', titulo: 'Proveedor', tipo: 'texto' },
      { clave: 'comprobante', titulo: 'Comprobante', tipo: 'texto' },
      { clave: 'comercio', titulo: 'Comercio', tipo: 'texto' },
      { clave: 'estado', titulo: 'Estado', tipo: 'estado' },
      { clave: 'neto', titulo: 'Total', tipo: 'monto' },
    ],
    filas,
    totales: { neto: filas.reduce((sum, { neto }) => sum + (neto ?? 0), 0) },
    total_filas: length,
  }
}

export const TAX_LINES: WidgetPoint[] = [
  { clave: 'Arancel', valor: 812_400.5, cantidad: 168, bruto: 45_100_000, porcentaje_bruto: 1.8 },
  {
    clave: 'IVA sobre el arancel',
    valor: 170_604.1,
    cantidad: 168,
    base_impuesto: 812_400.5,
    tasa_sobre_base: 21,
    porcentaje_bruto: 0.38,
    revision: 'revisar',
    alicuota_informada: 21,
    cobertura_base: { con_base: 160, total: 168 },
    avisos: ['En 8 liquidaciones falta la base.'],
  },
  { clave: 'Cargo por terminal', valor: 48_000, cantidad: 1, bruto: 0, porcentaje_bruto: null },
  { clave: 'Cargo del exterior', valor: 120, moneda: 'USD', cantidad: 2, porcentaje_bruto: null },
]
