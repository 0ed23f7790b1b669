// Funds and fixed-term deposits as the banks report them. Amounts are in currency units; percentages are plain numbers.
import type { Figure, NamedGroup } from './analyticRecords.ts'

type TextOrNull = string | null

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
  /** The share class of a fund. For other investments, the bank's name for the instrument or for its state. */
  clase?: TextOrNull
  vigente: boolean
  constitucion?: TextOrNull
  vencimiento?: TextOrNull
  cuenta?: TextOrNull
  id_fondo?: TextOrNull
  sociedad?: TextOrNull
  cuit?: TextOrNull
  actualizado?: TextOrNull
  pct_cartera?: Figure
}

export type InvestedCurrency = {
  moneda: string
  cartera_vigente?: Figure
  vigentes_n?: Figure
  vencidos_n?: Figure
  vencidos_importe?: Figure
  bancos_n?: Figure
  ultima_fecha?: TextOrNull
  variacion_importe?: Figure
  variacion_pct?: Figure
  variacion_desde?: TextOrNull
  variacion_hasta?: TextOrNull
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
