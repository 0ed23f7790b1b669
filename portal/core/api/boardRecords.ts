import type { Fields, Id } from './commonRecords.ts'
import type { WidgetPayload, WidgetSource } from './widgetRecords.ts'

/** Kinds of widget that are rendered according to the shape of their data. */
export type ShapedKind = 'apilado' | 'area' | 'barras' | 'columnas' | 'desglose' | 'dona' | 'linea'

export type WidgetKind =
  | ShapedKind
  | 'agenda'
  | 'antiguedad'
  | 'banco'
  | 'calendario'
  | 'calor'
  | 'cartera_inversiones'
  | 'cascada'
  | 'cheques'
  | 'cierre'
  | 'cobros'
  | 'cobros_estado'
  | 'comparativo'
  | 'conciliacion_bancaria'
  | 'conciliacion_liquidaciones'
  | 'conciliacion_ventas'
  | 'cotizaciones'
  | 'crm_pipeline'
  | 'cronograma'
  | 'cuentas'
  | 'cuentas_corrientes'
  | 'ejecuciones'
  | 'facturas'
  | 'finanzas_personales'
  | 'flujo_caja'
  | 'formulario'
  | 'hallazgos'
  | 'impuestos'
  | 'inversiones'
  | 'kanban'
  | 'kpi'
  | 'liquidaciones'
  | 'mapa'
  | 'mosaico'
  | 'nota'
  | 'objeto'
  | 'presupuesto'
  | 'progreso'
  | 'promociones'
  | 'reloj'
  | 'rentabilidad'
  | 'tabla'
  | 'ventas'
  | 'vista'
  | 'visualizacion'

export type WidgetRecord = {
  id: string
  titulo: string
  /** A `WidgetKind`, or a kind that only a newer server knows. */
  tipo: string
  ancho: 1 | 2 | 3
  posicion: number
  pestana?: string
  seccion_id: string
  personal?: boolean
  /** The unfiltered data, to show while the widget fetches its own data. A widget in a preview shows only this data. */
  datos?: WidgetPayload
  fuente?: WidgetSource
}

export type SectionRecord = {
  id: string
  titulo: string
  resumen?: string
  icono?: string
  widgets: WidgetRecord[]
  /** The names of the section's filters. If missing, the filters depend on the section's widgets. */
  filtros?: string[] | null
  /** Created by the assistant in a chat, and not pinned to the board yet. */
  canvas?: boolean
}

/** The filter values of a section. A missing field and an empty string both mean no filter. */
export type SectionFilters = {
  /**
   * `7d`, `30d`, `90d`, `mes_actual`, `mes_anterior`, `anio_actual`, `todo` or `rango`. If missing, each widget uses
   * its own default period.
   */
  periodo?: string
  desde?: string
  hasta?: string
  /**
   * Set if the user chose to enter two dates. The date fields then stay visible even if the range is a whole month.
   * Never sent to the server.
   */
  entre_fechas?: string
  /** `presentacion` filters by the date of submission. If missing, the date of payment counts. */
  tipo_fecha?: string
  buscar?: string
  plataforma?: string
  comercio?: string
  mes?: string
  cuenta_inversiones?: string
  moneda_inversiones?: string
  [facet: string]: string | undefined
}

/** The values by which a section's data can be filtered. */
export type SectionFacets = {
  plataformas?: Array<{ valor: string; nombre: string }>
  comercios?: Array<{ valor: string; nombre: string; registros: number }>
  campos?: Array<{ campo: string; nombre: string; valores: Array<{ valor: string; registros: number }> }>
  datos_desde?: string | null
  datos_hasta?: string | null
  con_presentacion?: boolean
}

/** A kind of file that can be imported into a section. `acepta` is the `accept` attribute for the file input. */
export type SectionImport = { titulo: string; descripcion: string; acepta: string }

/** A public link to a section, without its URL. `filtros` describes the filters. `vence` is a day or a timestamp. */
export type SectionShare = { id: Id; filtros: string; vence: string | number }

export type TemplateRecord = {
  id: string
  nombre: string
  descripcion?: string
  categoria?: string
  /** `brivok`, `comunidad`, or `empresa` if the company saved the template from one of its own sections. */
  origen: string
  icono?: string
}

/** A template's preview. Its widgets include their `datos`. */
export type TemplatePreviewRecord = { nombre: string; icono?: string; widgets: WidgetRecord[] }

export type NewOutput = { nombre: string; destino: Id; filtro: Fields & { widget: string } }

export type NewAlert = {
  nombre: string
  condicion: { widget: string; cuando: 'mayor' | 'menor'; valor: number }
  /** Names of channels. An empty list means all channels. */
  canales: string[]
}

export type CreatedAlert = { llega_a?: string[]; hoy?: { ya_se_cumple: boolean } }

type SendCount = 'listos' | 'ya_enviados' | 'omitidos' | 'errores' | 'enviados' | 'duplicados'

export type WidgetSendResult = Record<SendCount, number> & {
  /** True for a dry run, and for a destination on which real sending is not enabled yet. */
  simulado: boolean
  envio_real_habilitado: boolean
  detalle?: Array<{ documento: string; detalle: string; estado: string }>
}

export type NewReport = {
  nombre: string
  seccion: string
  archivo: string
  frecuencia: string
  /** The weekday (1 is Monday) or the day of the month. Missing for a daily report. */
  dia?: number
  hora: number
  canales: string[]
}

/** The user's mark on a record. `estado: null` removes the mark. */
export type RecordMark = { plataforma: string; entidad: string; ext_id: string; estado: 'pagada' | null }
