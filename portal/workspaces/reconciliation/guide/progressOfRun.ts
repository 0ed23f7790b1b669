import type { ReconciliationRun, Side } from '#core/api/bankAccountingRecords.ts'
import { isFinished, sideProgress } from '../totals.ts'

/**
 * Returns the run's progress. If the server sent no `actividad`, the counts come from `resumen`, which counts confirmed
 * and proposed matches, but not their movements.
 */
export function progressOfRun({ actividad, resumen }: ReconciliationRun) {
  const countsOf = (side: Side) =>
    actividad?.[side] ?? {
      total: resumen?.[`movimientos_${side}`] ?? 0,
      pendientes: resumen?.[`pendientes_${side}`] ?? 0,
      confirmados: 0,
      propuestos: 0,
    }
  const progress = sideProgress(countsOf('banco'), countsOf('contabilidad'))
  const openMatches = resumen?.propuestos ?? 0
  return { ...progress, openMatches, complete: isFinished(progress) && (Boolean(actividad) || !openMatches) }
}

export type RunProgress = ReturnType<typeof progressOfRun>
