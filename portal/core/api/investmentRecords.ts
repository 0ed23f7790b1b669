// Funds and fixed-term deposits as the banks report them. Amounts are in currency units; percentages are plain numbers.
import type { Figure, NamedGroup } from './analyticRecords.ts'

type Text = string | null

export type InvestmentState = 'vigentes' | 'vencidos' | 'todas'

export type Valuation = {
  platform: string
  banco_nombre: string
  fondo: string
  moneda: string
  cuotapartes?: Figure
  valor_cuotaparte?: Figure
  valor?: Figure
  rendimiento?: Figure
  /** The nominal annual rate. */
  tna?: Figure
}

export type DailyValuation = Valuation & { fecha: string }

export type InvestmentPosition = Valuation & {
  ext_id: string
  /** The fund's share class, or what the bank calls the instrument or its state. */
  clase?: Text
  vigente: boolean
  constitucion?: Text
  vencimiento?: Text
  cuenta?: Text
  id_fondo?: Text
  sociedad?: Text
  cuit?: Text
  actualizado?: Text
  pct_cartera?: Figure
}

export type InvestedCurrency = {
  moneda: string
  cartera_vigente?: Figure
  vigentes_n?: Figure
  vencidos_n?: Figure
  vencidos_importe?: Figure
  bancos_n?: Figure
  ultima_fecha?: Text
  variacion_importe?: Figure
  variacion_pct?: Figure
  variacion_desde?: Text
  variacion_hasta?: Text
}

type InvestedBank = NamedGroup & {
  vigentes_n: number
  vencidos_n: number
  vencido?: Figure
  pct_participacion?: Figure
  vigente?: Figure
}

/** All amounts are in `moneda_activa`, except those in `monedas`. */
export type InvestmentsWorkspaceData = {
  moneda_activa: string
  monedas: InvestedCurrency[]
  posiciones: InvestmentPosition[]
  por_banco: InvestedBank[]
  evolucion: Array<{ fecha: string; total: Figure }>
  historial: DailyValuation[]
}
