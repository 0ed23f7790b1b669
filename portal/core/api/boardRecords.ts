import type { Fields, Id } from './commonRecords.ts'
import type { WidgetPayload, WidgetSource } from './widgetRecords.ts'

/** What can be drawn by the shape of its data. */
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
  /** A `WidgetKind`, unless the server is newer. */
  tipo: string
  ancho: 1 | 2 | 3
  posicion: number
  pestana?: string
  seccion_id: string
  personal?: boolean
  /** The data without filters, as of the moment when the record was made. */
  datos?: WidgetPayload
  fuente?: WidgetSource
}

export type SectionRecord = {
  id: string
  titulo: string
  resumen?: string
  icono?: string
  widgets: WidgetRecord[]
  /** The names of the filters that it offers. Without a list they follow from its widgets. */
  filtros?: string[] | null
  /** Drawn by the assistant in a chat and not pinned to the board yet. */
  canvas?: boolean
}

/** The filter values of a section's view. An absent field and an empty text both mean no filter. */
export type SectionFilters = {
  /** `7d`, `30d`, `90d`, `mes_actual`, `mes_anterior`, `anio_actual`, `todo` or `rango`; absent, each widget's own. */
  periodo?: string
  desde?: string
  hasta?: string
  /** Set where the range was asked for as two dates, which then show for a whole month too. It never travels. */
  entre_fechas?: string
  /** `presentacion`; absent, the date of payment. */
  tipo_fecha?: string
  buscar?: string
  plataforma?: string
  comercio?: string
  mes?: string
  cuenta_inversiones?: string
  moneda_inversiones?: string
  [facet: string]: string | undefined
}

/** What a section's data can be filtered by. */
export type SectionFacets = {
  plataformas?: Array<{ valor: string; nombre: string }>
  comercios?: Array<{ valor: string; nombre: string; registros: number }>
  campos?: Array<{ campo: string; nombre: string; valores: Array<{ valor: string; registros: number }> }>
  datos_desde?: string | null
  datos_hasta?: string | null
  con_presentacion?: boolean
}

/** A kind of file that a section's assistant takes. `acepta` is a file chooser's list of endings and media types. */
export type SectionImport = { titulo: string; descripcion: string; acepta: string }

/** A public link, without its address. `filtros` describes its filters in words; `vence` is a day or an instant. */
export type SectionShare = { id: Id; filtros: string; vence: string | number }

export type TemplateRecord = {
  id: string
  nombre: string
  descripcion?: string
  categoria?: string
  /** `brivok`, `comunidad`, or `empresa` for one that the company saved from a section of its own. */
  origen: string
  icono?: string
}

/** Its widgets carry their `datos`. */
export type TemplatePreviewRecord = { nombre: string; icono?: string; widgets: WidgetRecord[] }

export type NewOutput = { nombre: string; destino: Id; filtro: Fields & { widget: string } }

export type NewAlert = {
  nombre: string
  condicion: { widget: string; cuando: 'mayor' | 'menor'; valor: number }
  /** Names; none means all. */
  canales: string[]
}

export type CreatedAlert = { llega_a?: string[]; hoy?: { ya_se_cumple: boolean } }

type SendCount = 'listos' | 'ya_enviados' | 'omitidos' | 'errores' | 'enviados' | 'duplicados'

export type WidgetSendResult = Record<SendCount, number> & {
  /** A rehearsal, or a destination that takes no real sendings yet. */
  simulado: boolean
  envio_real_habilitado: boolean
  detalle?: Array<{ documento: string; detalle: string; estado: string }>
}

export type NewReport = {
  nombre: string
  seccion: string
  archivo: string
  frecuencia: string
  /** Left out for a daily report. */
  dia?: number
  hora: number
  canales: string[]
}

/** A state of null clears the mark. */
export type RecordMark = { plataforma: string; entidad: string; ext_id: string; estado: 'pagada' | null }
