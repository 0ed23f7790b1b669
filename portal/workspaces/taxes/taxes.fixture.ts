/*
 * Sample tax data for tests, covering one month and one day. The month combines a withholding of
 * 20 from a card settlement with a bank tax of 7, and its summary, rows and trend are written to
 * agree with each other. The two builders return complete rows, so a caller of the exported one
 * passes only the fields that matter to it.
 */
import type { TaxBreakdownRow, TaxConceptRow, TaxDailyRecord, TaxesWorkspaceData } from '#core/api/taxRecords.ts'

/** Returns a tax concept of a settlement without base and rate. */
export const sampleTaxConcept = (rest: Partial<TaxConceptRow> = {}): TaxConceptRow => ({
  plataforma: 'GetNet',
  plataforma_nombre: 'GetNet',
  familia_nombre: 'Procesadoras',
  concepto_codigo: 'iibb',
  concepto: 'Ingresos Brutos',
  categoria: 'retenciones',
  jurisdiccion_codigo: null,
  jurisdiccion: null,
  base: null,
  importe: 20,
  alicuota_min: null,
  alicuota_max: null,
  alicuota_efectiva: null,
  alicuota_fuente: null,
  liquidaciones: 1,
  cantidad: 1,
  sin_importe: 0,
  ...rest,
})

/**
 * Builds a store or card row with 20 withheld from a gross of 1000, hence the rate of 2. Kinds
 * without a deduction are null, not 0.
 */
const sampleTaxGroup = (clave: string, nombre: string): TaxBreakdownRow => ({
  clave,
  nombre,
  bruto_liquidado: 1000,
  retenciones: 20,
  percepciones: null,
  iva: null,
  comisiones: null,
  alicuota_efectiva: 2,
  liquidaciones: 1,
  total_descontado: 20,
})

/**
 * Change these figures together: 20 from settlements and 7 from banks give the total of 27, and 27
 * of 1000 is the 2.7 in `pct_bruto`. The store and card groups hold only the 20.
 */
export const JUNE: TaxesWorkspaceData = {
  periodo: { desde: '2026-06-01', hasta: '2026-06-30' },
  resumen: {
    total_descontado: 27,
    retenciones_percepciones: 20,
    iva_credito: null,
    comisiones_financiero: null,
    pct_bruto: 2.7,
    retenciones_percepciones_pct: 2,
    iva_credito_pct: null,
    comisiones_financiero_pct: null,
    bruto_liquidado: 1000,
    liquidaciones: 1,
    por_origen: { liquidaciones: 20, bancos: 7 },
  },
  filas: [
    sampleTaxConcept({
      jurisdiccion_codigo: 'tf',
      jurisdiccion: 'Tierra del Fuego, Antártida e Islas del Atlántico Sur',
    }),
    sampleTaxConcept({
      origen: 'bancos',
      plataforma: 'caja',
      plataforma_nombre: 'Caja de Crédito Cooperativa del Litoral',
      concepto_codigo: 'cheque',
      concepto: 'Impuesto a los débitos y créditos en cuentas bancarias',
      categoria: 'otros',
      importe: 7,
      liquidaciones: 0,
    }),
  ],
  por_sucursal: [sampleTaxGroup('s-2', 'Centro')],
  por_tarjeta: [sampleTaxGroup('visa', 'Visa')],
  evolucion: [
    {
      mes: '2026-06',
      retenciones_percepciones: 20,
      iva_credito: null,
      comisiones_financiero: null,
      otros: 7,
      total: 27,
    },
  ],
  alertas: [],
}

/**
 * Used for both the day and the total, which are equal when there is a single day.
 */
const DAY = { liquidaciones: 1, base: null, alicuota: 2, alicuota_fuente: 'bruto', importe: 20 } as const

export const ONE_DAY: TaxDailyRecord = {
  concepto: 'Ingresos Brutos',
  jurisdiccion: 'Tierra del Fuego',
  plataforma: null,
  dias: [{ ...DAY, fecha: '2026-06-10' }],
  total: DAY,
}
