import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup, WorkspaceAlert, WorkspacePage } from './analyticRecords.ts'

export type SaleStatus = 'todas' | 'en_cuotas' | 'contado' | 'sin_liquidar' | 'devoluciones' | 'sin_importe'

export type SaleSiblingRow = {
  ext_id: string
  cupon: string | null
  fecha: string | null
  tarjeta: string | null
  /** The number of installments. Null if no plan was reported; 0 or less means a single payment. */
  cuotas: number | null
  /** Negative for a refund. */
  bruto: Figure
}

/** A card sale. `platform` and `ext_id` identify it together. */
type CardSale = SaleSiblingRow & {
  platform: string
  plataforma_nombre: string
  fecha_pago: string | null
  terminal: string | null
  comercio: string | null
  comprobante: string | null
  lote: string | null
  autorizacion: string | null
  alicuota_financiacion: Figure
}

export type CardSaleRow = CardSale & { liquidada: boolean }

export type SaleDetailRecord = CardSale & {
  tipo_plan: string | null
  costo_financiero: Figure
  puede_ver_impuestos: boolean
  liquidacion: { comprobante: string | null; ext_id: string; fecha: string | null; bruto: Figure; neto: Figure } | null
  /** The other sales in the same settlement. */
  hermanas: SaleSiblingRow[]
  hermanas_cantidad: number
  campana: boolean
  cargo_campana: Figure
  /** The number of the installment that the settlement paid. */
  cuota: number | null
}

type Sold = { operaciones: number; bruto_vendido: Figure; ticket_promedio: Figure }
type Financing = { costo_financiero: Figure; alicuota_financiacion: Figure }
type InInstallments = { en_cuotas_bruto: Figure; pct_en_cuotas: Figure }

export type SalesGroup = NamedGroup & Sold & Financing & { pct_participacion: Figure }
export type SalesBreakdownRow = SalesGroup & InInstallments
export type InstallmentPlanRow = SalesGroup & { cuotas_num: number | null }
export type SalesDayRow = Sold & { fecha: string }

export type SalesMonthRow = {
  mes: string
  operaciones: number
  ticket_promedio: Figure
  pct_en_cuotas: Figure
  contado: Units
  en_cuotas: Units
  bruto: Units
}

export type SalesSummary = Sold &
  Financing &
  InInstallments & {
    ticket_en_cuotas: Figure
    ticket_contado: Figure
    en_cuotas_operaciones: number
    contado_operaciones: number
    contado_bruto: Figure
    sin_liquidar_operaciones: number
    sin_liquidar_bruto: Figure
    liquidadas_operaciones: number
    pct_liquidadas: Figure
    devoluciones_operaciones: number
    devoluciones_bruto: Figure
    sin_importe: number
    puede_ver_impuestos: boolean
    anterior: { bruto_vendido: Figure; ticket_promedio: Figure } | null
  }

export type SalesWorkspaceData = WorkspacePage<CardSaleRow> & {
  periodo: { desde: string; hasta: string }
  resumen: SalesSummary
  /** The days that have sales, oldest first. */
  por_dia: SalesDayRow[]
  por_cuotas: InstallmentPlanRow[]
  por_sucursal: SalesBreakdownRow[]
  por_tarjeta: SalesBreakdownRow[]
  por_plataforma: SalesBreakdownRow[]
  evolucion: SalesMonthRow[]
  alertas: WorkspaceAlert[]
}
