import type { Id } from './commonRecords.ts'

/**
 * How good a learned rule is, from 0 to 1. `cobertura` is the share of past matches that the rule finds. `aciertos` is
 * the share of the rule's matches that are right.
 */
export type SkillScore = { cobertura: number; aciertos: number }

export type Skill = {
  nombre: string
  titulo: string
  descripcion: string
  categoria: string
  origen: string
  estado: 'pendiente' | 'activa' | 'descartada'
  activa: boolean
  anexo_de?: string | null
  /** The only pair of reconciliation sources for which the skill is valid. */
  asociacion?: { nombre: string } | null
  validacion?: string | null
  evidencia?: (SkillScore & { no_visto?: SkillScore | null }) | null
}

export const VOICE_MODES = ['auto', 'siempre', 'nunca'] as const
export type VoiceMode = (typeof VOICE_MODES)[number]

export type MemoryNote = { id: Id; texto: string }
/** A note in the assistant's memory. Private if `alcance` is `usuario`; otherwise the whole company sees it. */
export type MemoryEntry = MemoryNote & { tipo: string; alcance: string }
/** A file that was sent to the assistant. `firma` identifies its layout: the script with the same `firma` reads it. */
export type ReceivedFile = { id: Id; nombre: string; firma?: string | null; filas: number; size: number }

export type IdleItem = {
  tipo: string
  clave: string
  titulo: string
  estado: string
  ultimo_uso: string | number
  fijado: boolean
  propio: boolean
}

type WrittenByAssistant = {
  nombre: string
  descripcion: string
  version: number
  ejecuciones: number
  activo: boolean
  codigo: string
}
/** A format that the assistant has learned. Its name is unique only within its `alcance`. */
export type LearnedFormat = WrittenByAssistant & { alcance: 'usuario' | 'empresa'; formato: string }
export type ReaderScript = WrittenByAssistant & {
  firma?: string | null
  fallas: number
  ultimo_error?: string | null
  updated_at: string | number
}
export type FormatPreview = { columnas: string[]; filas: unknown[][] }

export type AssistantMemory = {
  perfil: MemoryNote[]
  estilo: MemoryNote[]
  voz: VoiceMode
  memorias: MemoryEntry[]
  scripts: ReaderScript[]
  formatos: LearnedFormat[]
  archivos: ReceivedFile[]
  sin_uso: IdleItem[]
}
