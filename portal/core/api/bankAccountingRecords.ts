// A reconciliation run compares side A (`banco`) with side B (`contabilidad`). The fields keep these names even if
// other data is compared.
import type { Cents, Units } from '#locale/money.ts'

export type ReconciliationType = 'banco' | 'ventas' | 'liquidaciones'
export type Side = 'banco' | 'contabilidad'

/** A movement of one side. `lado` and `id` identify it together, because both sides may use the same ids. */
export type ReconciliationMovement = {
  id: string
  lado: Side
  fecha: string
  concepto: string
  referencia?: string
  asiento?: string
  cuenta: string | null
  moneda: string | null
  importe: Units
  /** Positive for a credit, negative for a debit. */
  importe_centavos: Cents
  saldo: Units | null
  grupo: string | null
  estado: 'pendiente' | 'propuesto' | 'confirmado'
}

export type SideCounts = { total: number; confirmados: number; propuestos: number; pendientes: number }

/** A run for one period. `asociacion` is the saved pair of sources that it compares. */
export type RunEntry = {
  id: string
  asociacion: string
  nombre_asociacion: string
  nombre: string
  origen_banco: string
  origen_empresa: string
  desde?: string | null
  hasta?: string | null
}

export type DecisionHistoryEntry = {
  accion: string
  titulo?: string | null
  numero?: number | null
  usuario?: string | null
  created_at: string
}

export type MonthCounts = { mes: string } & Record<Side, SideCounts>

export type DashboardRun = {
  corrida: string
  nombre: string
  origen_banco?: string | null
  /** The months, oldest first. */
  mensual: MonthCounts[]
  revision?: string[]
}

/** `propuestos`, `confirmados` and `cruces` count matches, not their movements. */
export type RunFigures = Partial<
  Record<
    | Side
    | `${'movimientos' | 'pendientes' | 'importe_pendiente'}_${Side}`
    | 'diferencia'
    | 'cruces'
    | 'confirmados'
    | 'propuestos',
    number | null
  >
>

/** Whether the run's rules are approved, and the matches that may then be confirmed together. */
export type RuleApproval = {
  version: number
  habilitada?: boolean
  pendiente?: boolean
  puede_aprobar?: boolean
  motivo?: string | null
  confirmables?: number | null
  lote_revision?: string | null
}

export type ExampleMovement = { id: string; importe?: Units | null } & Partial<
  Record<'plataforma' | 'concepto' | 'medio' | 'marca' | 'fecha' | 'referencia' | 'asiento', string | null>
>

/**
 * A match that is shown as an example of a rule. `cantidad_…` counts all movements of a side, but the list may have
 * only the first ones.
 */
export type ExampleMatch = { id?: string; titulo?: string | null; confirmado?: boolean } & Partial<
  Record<Side, ExampleMovement[]> & Record<`${'importe' | 'cantidad'}_${Side}`, number | null>
>

export type ReconciliationRule = {
  clave: string
  titulo: string
  detalle?: string | null
  condiciones?: string[] | null
  ejemplo?: ExampleMatch | null
} & Record<'cruces' | 'propuestos' | 'confirmados' | `movimientos_${Side}`, number>

export type ReconciliationRun = {
  /** Missing or empty while the company has no run of this type. */
  corrida?: string | null
  tipo?: 'banco' | 'ventas'
  historial?: RunEntry[]
  /** Problems in the source data, as sentences to show. */
  revision?: string[]
  puede_conciliar?: boolean
  actividad?: Record<Side, SideCounts>
  resumen?: RunFigures | null
  automatica?: RuleApproval | null
  /** The id of the reconciler that created the run. Live progress events name the same id in `conciliador`. */
  regla?: string | null
  explicacion?: string | null
  desglose_reglas?: ReconciliationRule[] | null
  control_datos?: Partial<Record<Side, { problemas?: string[] }>> | null
  /** Some of the run's matches, as a sample. */
  grupos?: ReconciliationGroup[] | null
  /** This and the next two fields are sent only if the request has `pagina_historial`. */
  historial_decisiones?: DecisionHistoryEntry[]
  historial_pagina?: number
  historial_paginas?: number
}

/** The search, filters and sort order of a table. The server applies them to all records. The keys are column ids. */
export type WorktableState = {
  buscar: string
  filtros: Partial<Record<string, string>>
  valores?: Partial<Record<string, string[]>>
  orden: { campo: string; direccion: 'asc' | 'desc' } | null
}

export type WorkspacePage = {
  workspace: {
    /** The factor for side B's amounts when both sides are compared. Default: 1. */
    signo_b?: number
    revision: string
    pendientes_banco: number
    pendientes_contabilidad: number
    totales?: { creditos: Cents; debitos: Cents }
    /** The options of each column's filter, at most 200 per column. */
    valores?: WorktableState['valores']
  }
  filas: ReconciliationMovement[]
  total: number
  pagina: number
  paginas: number
  puede_conciliar?: boolean
}

export type GroupMember = Pick<ReconciliationMovement, 'id' | 'fecha' | 'concepto'> & Partial<ReconciliationMovement>

export type ReconciliationGroup = {
  id: string
  numero?: number | null
  titulo?: string | null
  manual: boolean
  usuario?: string | null
  confirmado: boolean
  importe_banco?: Units | null
  importe_contabilidad?: Units | null
  diferencia?: Units | null
  banco: GroupMember[]
  contabilidad: GroupMember[]
  revision_grupo: string
}

export type GroupsPage = { grupos: ReconciliationGroup[]; pagina?: number; paginas?: number }
export type WorkspaceExport = { csv: string; tsv: string; nombre: string }

export type BankAccountingViews = {
  tablero: { tablero?: DashboardRun[] | null }
  resumen: ReconciliationRun
  trabajo: WorkspacePage
  cruces: GroupsPage
  exportar_trabajo: { exportacion?: WorkspaceExport }
}

export type IdsBySide = { a: string[]; b: string[] }
type SeenGroup = { grupo: string; revision_grupo: string }

/** A decision about a run. Most carry the revision that the user saw, so that the server can reject an outdated one. */
export type RunDecision =
  | ({ accion: 'conciliar_manual'; revision_fuente: string } & IdsBySide & ({ titulo: string } | SeenGroup))
  | { accion: 'confirmar'; grupo: string }
  | ({ accion: 'deshacer' } & SeenGroup)
  | ({ accion: 'desconciliar_parcial' } & SeenGroup & IdsBySide)
  | ({ accion: 'editar_titulo'; titulo: string } & SeenGroup)
  | { accion: 'aprobar_regla'; version: number }
  | { accion: 'confirmar_aprobadas'; cantidad: number; lote_revision: string; version?: number }

export type ReconciliationDecision = RunDecision & { corrida: string }
