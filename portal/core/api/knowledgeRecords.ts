import type { Id } from './commonRecords.ts'

/** Fractions: how much of what was reconciled a rule reproduced, and how much of that was right. */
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
  /** The one reconciliation pairing for which it holds. */
  asociacion?: { nombre: string } | null
  validacion?: string | null
  evidencia?: (SkillScore & { no_visto?: SkillScore | null }) | null
}

export const VOICE_MODES = ['auto', 'siempre', 'nunca'] as const
export type VoiceMode = (typeof VOICE_MODES)[number]

export type MemoryNote = { id: Id; texto: string }
/** Private when `alcance` is `usuario`; otherwise the whole company sees it. */
export type MemoryEntry = MemoryNote & { tipo: string; alcance: string }
/** `firma` stands for the file's layout: the script that has the same one reads it. */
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

type Written = {
  nombre: string
  descripcion: string
  version: number
  ejecuciones: number
  activo: boolean
  codigo: string
}
/** Its name is unique only within its scope. */
export type LearnedFormat = Written & { alcance: 'usuario' | 'empresa'; formato: string }
export type ReaderScript = Written & {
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
