/*
 * Builds a sample settlement row and a detail record that extends it. `rest` is spread last, so a
 * caller can replace any field, but nothing is recalculated: overriding `bruto` leaves `neto` at
 * 950.
 */
import type { SettlementConcept, SettlementDetailRecord, SettlementRow } from '#core/api/settlementRecords.ts'

/**
 * The default amounts agree: 30 + 20 = 50 deducted, which is 5% of 1000 and leaves 950.
 */
export const sampleSettlement = (number: number, rest: Partial<SettlementRow> = {}): SettlementRow => ({
  platform: 'GetNet',
  ext_id: `liq-${number}`,
  plataforma_nombre: 'GetNet',
  comprobante: String(number),
  banco: 'Banco Galicia',
  fecha: '2026-06-18',
  fecha_presentacion: '2026-06-10',
  comercio: 'Lanús',
  tarjeta: 'Visa',
  bruto: 1000,
  comisiones: 30,
  impuestos: 20,
  total_descontado: 50,
  alicuota_efectiva: 5,
  neto: 950,
  diferencia_cierre: null,
  diferencia_ventas: null,
  ventas_cantidad: 2,
  estado_banco: 'conciliada',
  fecha_acreditacion: '2026-06-19',
  ...rest,
})

/**
 * The second concept covers null fields, a negative amount and a semicolon within the name. Every
 * detail record shares this array unless `conceptos` is overridden, so don't mutate it.
 */
const CONCEPTS: SettlementConcept[] = [
  {
    concepto: 'Retención de IIBB',
    concepto_codigo: 'iibb',
    categoria: 'retenciones',
    jurisdiccion: 'Córdoba',
    base: 1000,
    alicuota: 2,
    importe: 20,
  },
  {
    concepto: 'Ajuste; mayo',
    concepto_codigo: 'ajuste',
    categoria: 'ajustes',
    jurisdiccion: null,
    base: null,
    alicuota: null,
    importe: -4.5,
  },
]

/**
 * The two sales match the row's `ventas_cantidad`, and 1200 - 200 gives `ventas_bruto`.
 */
export const sampleSettlementDetail = (rest: Partial<SettlementDetailRecord> = {}): SettlementDetailRecord => ({
  ...sampleSettlement(1),
  puede_ver_impuestos: true,
  conceptos: CONCEPTS,
  acreditacion: { fecha: '2026-06-19', plataforma: 'Banco Galicia', importe: 950, descripcion: 'Liquidación 1' },
  ventas: [
    { ext_id: 'op-1', cupon: '71', fecha: '2026-06-09', comercio: 'Lanús', tarjeta: 'Visa', cuotas: 3, bruto: 1200 },
    { ext_id: 'op-2', cupon: null, fecha: null, comercio: null, tarjeta: 'Visa', cuotas: 0, bruto: -200 },
  ],
  ventas_bruto: 1000,
  ...rest,
})
