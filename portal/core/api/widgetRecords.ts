// What a widget shows, and the data that the server returns for it. Amounts are in currency units, changes are ratios.
import type { Units } from '#locale/money.ts'
import type { Fields } from './commonRecords.ts'
import type { SyncJob } from './platformRecords.ts'
import type { VisualizationDesign, VisualizationRow } from './visualizationRecords.ts'

export type Representation = 'linea' | 'area' | 'columnas'

export type SeriesDesign = {
  altura?: number
  series?: Array<{ nombre: string; tipo?: Representation; enfasis?: boolean }>
  marcas?: Array<{ clave: string; serie?: string; texto?: string }>
}

/** How a widget looks. This never affects which data it needs. */
export type WidgetPresentation = {
  ayuda?: string
  grupo?: string
  grupo_panel?: boolean
  variante?: 'destacado' | 'compacto'
  distribucion?: { columnas?: number; nueva_fila?: boolean }
  presentacion?: {
    disposicion?: 'horizontal'
    superficie?: 'suave'
    cabecera?: 'compacta'
    categorias?: 'lista'
    tendencia?: boolean
    comparacion?: boolean
    cobertura?: boolean
    detalles?: boolean
    referencia?: boolean
  }
  visual?: SeriesDesign
}

/** Which data a widget requests, and how it shows them. The server knows more fields than are named here. */
export type WidgetSource = WidgetPresentation & {
  periodo?: string
  desde?: string
  hasta?: string
  plataforma?: string
  agrupar?: string
  metrica?: string
  entidad?: string
  origen?: string
  alcance?: string
  familia?: string
  moneda?: string
  /** If set, the server has converted the amounts to pesos. */
  tipo_cambio?: unknown
  /** `peor: 'bajo'` means that low values are bad. */
  umbral?: { peor: string; alerta?: number; atencion?: number }
  contra?: unknown
  objetivo?: string
  html?: string
  alto?: number
  visualizacion?: VisualizationDesign
  /** Conditions for the rows of an object. Only the server evaluates them. */
  filtro?: unknown[]
  vista_inversiones?: string
  [field: string]: unknown
}

export type Amount = Units | null
export type Series = { nombre: string; valores: Amount[] }

/**
 * The tax fields of a chart's point. A widget of the kind `desglose` shows tax details if at least one point has
 * `porcentaje_bruto`, even if its value is null. Rates are in per cent.
 */
type TaxLine = {
  sobre_que?: string
  base_impuesto?: Amount
  tasa_sobre_base?: Amount
  alicuota_informada?: Amount
  bruto?: Amount
  porcentaje_bruto?: Amount
  revision?: string
  avisos?: string[]
  cobertura_base?: { con_base: number; total: number }
}

export type WidgetPoint = TaxLine & {
  clave: string
  valor: Amount
  cantidad?: number
  /** The number of the point's records that have no value. */
  sin_dato?: number
  /** Identifies the records behind the point, to request their details. */
  ref?: string
  moneda?: string
}

export type KpiReference = { titulo: string; valor: Amount; avance: Amount }

export type KpiPayload = {
  valor?: Amount
  variacion?: Amount
  tono?: string | null
  cantidad?: number
  sin_dato?: number
  tendencia?: Array<{ valor: Amount }>
  periodo_anterior?: { desde?: string; hasta?: string } | null
  anterior?: Amount
  detalles?: Array<{ titulo: string; valor: Amount }>
  contra?: KpiReference
}

/** `tipo` is `texto`, `monto`, `numero`, `fecha` or `estado`. Any other value is shown as text. */
export type TableColumn = { clave: string; titulo: string; tipo: string }

export type TableRow = Fields & {
  _ref?: { plataforma: string; entidad: string; ext_id: string }
  _marca?: 'pagada' | null
  _conciliada?: boolean
}

/** A row of a table that has no `columnas`. */
export type RecordRow = {
  fecha: string | null
  plataforma: string
  entidad: string
  ext_id: string
  comprobante?: string | null
  tipo_documento?: string
  comercio?: string | null
  detalle?: string | null
  bruto: Amount
  neto: Amount
}

export type TablePayload = {
  columnas?: TableColumn[]
  filas?: TableRow[]
  totales?: Record<string, Amount>
  /** The number of existing rows, of which the server may send only the most recent. */
  total_filas?: number
}

/** The records behind a chart's point. For payouts, `operaciones` has the operations included in them. */
export type WidgetDetail = TablePayload & { aviso?: string; operaciones?: TablePayload }

export type ComparisonRow = { clave: string; actual: Amount; anterior: Amount; diferencia: Amount; variacion: Amount }
export type Finding = { tono?: string; texto: string; ruta?: string }
export type WaterfallStep = { clave: string; valor: Amount; tipo?: string }

type ChartPayload = {
  visualizacion?: { filas: VisualizationRow[] }
  claves?: string[]
  series?: Series[]
  puntos?: WidgetPoint[]
  total?: Amount
  comparacion?: { valores: Amount[] } | null
  bruto?: Amount
  neto?: Amount
  pasos?: WaterfallStep[]
  vencido?: Amount
  a_vencer?: Amount
  sin_fecha?: { cantidad: number; valor: Amount }
}

type ListPayload = {
  filas_comparativo?: ComparisonRow[]
  total_actual?: Amount
  total_anterior?: Amount
  jobs?: SyncJob[]
  hallazgos?: Finding[]
  texto?: string
}

/** The data of a widget. Its fields depend on the widget's kind. Some kinds use a field that is not named here. */
export type WidgetPayload = KpiPayload & TablePayload & ChartPayload & ListPayload & Fields
