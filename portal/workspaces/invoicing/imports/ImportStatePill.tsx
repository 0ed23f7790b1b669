/*
 * Gives the states of import batches and of their rows one shared set of labels and pill tones.
 */
import type { ImportRowState, ImportState } from '#core/api/invoicing/batchRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'

type State = ImportState | ImportRowState

export const IMPORT_STATE_LABELS: Record<State, string> = {
  preview: 'Para revisar',
  approved: 'Preparando borradores',
  done: 'Carga terminada',
  cancelled: 'Descartado',
  blocked: 'Necesita atención',
  ready: 'Listo para cargar',
  prepared: 'Borrador preparado',
  issue: 'Para revisar',
  duplicate: 'Ya cargado',
}

/**
 * `cancelled`, `ready` and `duplicate` have no entry, so their pill gets an undefined `tone`.
 */
const TONES: Partial<Record<State, PillTone>> = {
  preview: 'accent',
  approved: 'accent',
  done: 'ok',
  prepared: 'ok',
  blocked: 'warn',
  issue: 'warn',
}

/**
 * A state without a label at run time renders no pill.
 */
export const ImportStatePill = ({ state }: { state: State }) =>
  IMPORT_STATE_LABELS[state] && <Pill tone={TONES[state]}>{IMPORT_STATE_LABELS[state]}</Pill>
