// The tables that a company defines itself ("objects"), its budget and exchange rates. Amounts are in currency units.
import type { Amount } from './widgetRecords.ts'

export type ObjectValue = string | number | boolean | null

export type ObjectField = {
  clave: string
  nombre: string
  /**
   * `texto`, `monto`, `numero`, `fecha`, `si_no`, `estado`, `opcion`, `relacion`, `formula`, `cuit`, `email` or
   * `telefono`; any other is treated as text.
   */
  tipo: string
  /** Hidden in the table, the row's dialog and imports, but not in the entry form. */
  oculto?: boolean
  requerido?: boolean
  opciones?: string[]
  /** If empty, the currency is ARS, whatever the company's region is. */
  moneda?: string
  /** Only for a formula: `monto` if its result is an amount of money. */
  resultado?: string
  /** Only for a relation: the key of the object to which it points. */
  objetivo?: string
}

export type DataObject = {
  clave: string
  nombre: string
  nombre_plural: string
  campo_titulo: string
  /** The fields whose changes a second user must approve. */
  aprobacion?: { campos: string[] }
  campos: ObjectField[]
}

export type ObjectRow = {
  id: string
  valores: Record<string, ObjectValue>
  /** The rows to which this row refers. The keys are their ids. */
  relaciones?: Record<string, { titulo: string; baja?: boolean }>
  pendientes?: number
  dada_de_baja?: boolean
  origen?: string
  actualizado?: string
}

export type ObjectRows = { objeto: DataObject; filas: ObjectRow[]; total: number; totales?: Record<string, Amount> }

/**
 * The result of saving a row. If `pendiente_creado` is true, only the changes to protected fields still need an
 * approval.
 */
export type SavedRow = { pendiente_creado?: boolean }

export type FieldChange = { campo: string; antes: ObjectValue; despues: ObjectValue }

export type HistoryEntry = {
  accion: 'alta' | 'cambio' | 'baja' | 'restauracion'
  usuario: string | null
  desde: 'pantalla' | 'importacion' | 'chat' | 'fuente' | 'regla' | 'aprobacion'
  at: string
  cambios?: FieldChange[]
}

export type LinkedRecord = { fecha: string | null; plataforma: string; comprobante: string | null; neto: Amount }

export type RelatedRows = {
  desde: Array<{ objeto: DataObject; campo: string; total: number; filas: ObjectRow[] }>
  datos: Array<{ entidad: string; campo: string; nombre: string; total: number; neto: Amount; filas: LinkedRecord[] }>
}

export type ObjectPendingChange = {
  id: string
  titulo: string
  solicitante: string | null
  creado: string
  cambios: FieldChange[]
}

export type ObjectSource = {
  id: string
  nombre: string
  tipo: 'archivo' | 'datos'
  activo: boolean
  ultima_corrida: string | null
  ultimo_resultado: { nuevas: number; actualizadas: number; total_errores: number } | null
  ultimo_error: string | null
}

export type ObjectRule = {
  id: string
  nombre: string
  resumen: string
  activo: boolean
  ultima: { ok: boolean; detalle?: string | null; at: string } | null
}

/** A table to import. A row may be shorter or longer than the header. Dates are `YYYY-MM-DD`. */
export type ImportTable = { encabezados: string[]; filas: ObjectValue[][] }

/**
 * For each column of the imported table, the field that it fills. The key is the column's index as text: "0" is the
 * first column.
 */
export type ColumnMapping = Record<string, string | null>

export type RowProblem = { fila: number; mensaje: string }

export type ObjectImportReply = {
  simulacion: boolean
  mapeo?: ColumnMapping
  validas?: number
  total_errores?: number
  errores?: RowProblem[]
  creadas?: number
}

/**
 * One column of a kanban board. `filas` has only the first of its `cantidad` rows. A null `etapa` is the column for
 * rows without a stage.
 */
export type BoardStage = { etapa: string | null; cantidad: number; total: Amount; filas: ObjectRow[] }
export type ObjectBoard = { por: string; monto?: string; campos_tarjeta?: string[]; etapas: BoardStage[] }

/** `cumplimiento` is the actual amount divided by the budget: 1 means 100 %. */
type BudgetFigures = { presupuesto: Amount; real: Amount; desvio: Amount; cumplimiento: Amount }
export type BudgetMonth = BudgetFigures & { mes: string }

export type BudgetWidgetData = {
  meses: BudgetMonth[]
  resumen: BudgetFigures & { meses_comparados: number }
  /** `mas` or missing if a higher actual amount is better. */
  mejor?: string | null
}

export type FxRateRow = { moneda: string; tipo: string; fecha: string; valor: number; fuente: string }
export type LatestRates = { ultimas: FxRateRow[] }

/** An exchange rate as the user typed it or as it was in a file. The server parses and checks it. */
export type SentRate = Record<keyof FxRateRow, ObjectValue>
export type SavedRates = { guardadas: number; errores?: RowProblem[] }
