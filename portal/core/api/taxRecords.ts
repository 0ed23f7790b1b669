// Taxes and fees that card processors and banks deducted. Amounts are in currency units; percentages are plain numbers.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup, WorkspaceAlert } from './analyticRecords.ts'

export type TaxOrigin = 'liquidaciones' | 'bancos'
export type TaxCategory = 'retenciones' | 'percepciones' | 'iva' | 'comisiones' | 'otros'

/** Where a rate comes from: reported by the platform, or calculated from the taxable base or the gross amount. */
export type RateSource = 'informada' | 'base' | 'bruto'

export type TaxRates = {
  /** The lowest rate that the platform reported. `alicuota_max` is the highest. */
  alicuota_min: Figure
  alicuota_max: Figure
  alicuota_efectiva: Figure
  alicuota_fuente: RateSource | null
}

export type TaxFigures = TaxRates & {
  base: Figure
  importe: Figure
  liquidaciones: number
  /** The number of entries. `sin_importe` counts those without an amount. */
  cantidad: number
  sin_importe: number
}

export type TaxConcept = {
  concepto_codigo: string
  categoria: TaxCategory
  jurisdiccion_codigo: string | null
  jurisdiccion: string | null
}

/** One tax or charge of one origin, platform and jurisdiction, summed over the whole period. */
export type TaxConceptRow = TaxConcept &
  TaxFigures & {
    /** If missing, the origin is `liquidaciones`. */
    origen?: TaxOrigin | null
    plataforma: string
    plataforma_nombre: string
    familia_nombre: string | null
    concepto: string
  }

export type TaxBreakdownRow = NamedGroup & {
  bruto_liquidado: Figure
  retenciones: Figure
  percepciones: Figure
  iva: Figure
  comisiones: Figure
  alicuota_efectiva: Figure
  liquidaciones: number
  total_descontado: Figure
}

type TaxKinds = { retenciones_percepciones: Figure; iva_credito: Figure; comisiones_financiero: Figure }

type TaxTotals = TaxKinds & { total_descontado: Figure }
export type TaxMonthRow = TaxKinds & { mes: string; otros: Figure; total: Figure }

/** The percentages refer to the gross amount of the settlements. */
export type TaxesSummary = TaxTotals & {
  pct_bruto: Figure
  retenciones_percepciones_pct: Figure
  iva_credito_pct: Figure
  comisiones_financiero_pct: Figure
  bruto_liquidado: Figure
  liquidaciones: number
  por_origen?: Partial<Record<TaxOrigin, Figure>> | null
  anterior?: TaxTotals | null
}

export type TaxesWorkspaceData = {
  periodo: { desde: string | null; hasta: string | null }
  resumen: TaxesSummary
  bruto_por_plataforma?: Record<string, Units>
  filas: TaxConceptRow[]
  por_sucursal: TaxBreakdownRow[]
  por_tarjeta: TaxBreakdownRow[]
  evolucion: TaxMonthRow[]
  alertas: WorkspaceAlert[]
}

export type TaxDayFigures = Pick<TaxFigures, 'liquidaciones' | 'base' | 'alicuota_fuente' | 'importe'> & {
  alicuota: Figure
}

export type TaxDailyRecord = {
  concepto: string
  jurisdiccion: string | null
  /** The platform's name if every day belongs to the same platform. */
  plataforma: string | null
  dias: Array<TaxDayFigures & { fecha: string }>
  total: TaxDayFigures
}
