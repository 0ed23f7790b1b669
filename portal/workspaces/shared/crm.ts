import { asText } from '#base/values.ts'
import type { CrmStage } from '#core/api/crm.ts'
import type { Names, StaleKeys } from '#core/cacheKeys.ts'
import { MISSING } from '#locale/formatNumbers.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'crm'> {}
}

/** The cache keys to refresh after a change to an opportunity or an activity, on any screen. */
export const CRM_KEYS: StaleKeys = ['crm']

type Stage = { id: CrmStage; label: string; probability: number; tone: 'neutral' | 'ok' | 'bad'; next?: CrmStage }

/** The stages in the order of the pipeline. `next` never leads to `lost`, which the user always chooses explicitly. */
export const CRM_STAGES: readonly Stage[] = [
  { id: 'lead', label: 'Prospecto', probability: 15, tone: 'neutral', next: 'qualified' },
  { id: 'qualified', label: 'Calificado', probability: 35, tone: 'neutral', next: 'proposal' },
  { id: 'proposal', label: 'Propuesta', probability: 60, tone: 'neutral', next: 'negotiation' },
  { id: 'negotiation', label: 'Negociación', probability: 80, tone: 'neutral', next: 'won' },
  { id: 'won', label: 'Ganada', probability: 100, tone: 'ok' },
  { id: 'lost', label: 'Perdida', probability: 0, tone: 'bad' },
]

/** Returns the stage with this id. An id that this version of the program does not know is shown as its own label. */
export const stageOf = (id: CrmStage): Stage =>
  CRM_STAGES.find((stage) => stage.id === id) ?? { id, label: asText(id) || MISSING, probability: 0, tone: 'neutral' }

export const isOpenStage = (id: CrmStage) => id !== 'won' && id !== 'lost'

export const ACTIVITY_KINDS = new Map([
  ['task', 'Tarea'],
  ['call', 'Llamada'],
  ['meeting', 'Reunión'],
  ['whatsapp', 'WhatsApp'],
  ['email', 'Correo'],
  ['note', 'Nota'],
])

export const activityKindLabel = (kind: string) => ACTIVITY_KINDS.get(kind) ?? kind
