// What processors and banks deducted. Amounts are currency units, percentages plain numbers.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup, WorkspaceAlert } from './analyticRecords.ts'

export type TaxOrigin = 'liquidaciones' | 'bancos'
export type TaxCategory = 'retenciones' | 'percepciones' | 'iva' | 'comisiones' | 'otros'

/** The platform reported the rate; or it is the amount over the taxable base; or over the gross settled. */
export type RateSource = 'informada' | 'base' | 'bruto'

export type TaxRates = {
  /** The smallest and the largest that the platform reported. */
  alicuota_min: Figure
  alicuota_max: Figure
  alicuota_efectiva: Figure
  alicuota_fuente: RateSource | null
}

export type TaxFigures = TaxRates & {
  base: Figure
  importe: Figure
  liquidaciones: number
  /** How many entries there are, and how many of them have no amount. */
  cantidad: number
  sin_importe: number
}

export type TaxConcept = {
  concepto_codigo: string
  categoria: TaxCategory
  jurisdiccion_codigo: string | null
  jurisdiccion: string | null
}

/** One tax or charge of one origin, platform and jurisdiction, over the whole period. */
export type TaxConceptRow = TaxConcept &
  TaxFigures & {
    /** `liquidaciones` where it is missing. */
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

/** Its percentages are of the gross settled. */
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
  /** Its name, where all days are of one. */
  plataforma: string | null
  dias: Array<TaxDayFigures & { fecha: string }>
  total: TaxDayFigures
}
