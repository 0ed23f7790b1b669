// The costs of selling in installments and with bank promotions. They may be positive or negative.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup, WorkspaceAlert, WorkspacePage } from './analyticRecords.ts'

export type PromotionStatus = 'todas' | 'con_costo' | 'cuotas' | 'un_pago' | 'campanas' | 'sin_costo'

export type PromotionCosts = {
  costo_financiero: Figure
  iva_costo_financiero: Figure
  tasa_directa: Figure
  costo_total: Figure
  alicuota_efectiva: Figure
}

type Sold = { bruto: Units; operaciones: number }

export type PromotionsSummary = PromotionCosts & {
  bruto_en_promocion: Figure
  operaciones: number
  participacion_ventas: Figure
  iva_tasa_directa: Figure
  cargo_campana: Figure
  tasa_promedio_informada: Figure
  con_costo_operaciones: number
  /** The number of sales that were charged another rate than is usual for their plan. */
  fuera_de_habitual: number
  campanas_operaciones: number
  puede_ver_impuestos?: boolean
  anterior: { bruto_en_promocion: Figure; costo_total: Figure; alicuota_efectiva: Figure } | null
}

/** Sales by number of installments. `clave` is `1`, `2_3`, `4_6`, `7_mas` or `sin_cuotas`. */
export type InstallmentTierRow = Sold & { clave: string; etiqueta: string; alicuota_efectiva: Figure }

type Plan = {
  plataforma_nombre: string
  plan_nombre: string
  tarjeta: string | null
  cuotas: number | null
  /** The plan's official rate. Null or 0 if there is none. */
  tasa_plan: Figure
}

export type PromotionTotals = Sold & PromotionCosts

export type PromotionPlanRow = Plan &
  PromotionTotals & {
    clave: string
    plataforma: string
    alicuota_min: Figure
    alicuota_max: Figure
    fuera_de_habitual: number
  }

export type PromotionBreakdownRow = NamedGroup & PromotionTotals & { pct_participacion: Figure }

export type CampaignRow = {
  plataforma: string
  plataforma_nombre: string
  ventas_campana: number
  bruto_campana: Figure
  liquidaciones_campana: number
  cargo_campana: Figure
}

export type PromotionMonthRow = Sold & { mes: string; costo_total: Figure; alicuota_efectiva: Figure }

export type PromotedSaleRow = Plan &
  PromotionCosts & {
    platform: string
    ext_id: string
    fecha: string
    /** Whether the sale was charged another rate than `alicuota_habitual`. */
    atipico: boolean
    campana: boolean
    cupon: string | null
    bruto: Units
    iva_tasa_directa: Figure
    alicuota_habitual: Figure
    comercio: string | null
  }

export type PromotionsWorkspaceData = WorkspacePage<PromotedSaleRow> & {
  /** Missing if there were no sales in promotion. */
  resumen?: PromotionsSummary | null
  mix_cuotas: InstallmentTierRow[]
  por_plan: PromotionPlanRow[]
  por_sucursal: PromotionBreakdownRow[]
  por_tarjeta: PromotionBreakdownRow[]
  por_plataforma: PromotionBreakdownRow[]
  por_campana: CampaignRow[]
  evolucion: PromotionMonthRow[]
  alertas: WorkspaceAlert[]
}
