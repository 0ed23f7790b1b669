import type { ReconciliationRun, Side } from '#core/api/bankAccountingRecords.ts'
import { isFinished, sideProgress } from '../totals.ts'

/**
 * Returns the run's progress. Without `actividad`, the confirmed movements are unknown and count as 0, and matches to
 * review are known only from `resumen`.
 */
export function runProgress({ actividad, resumen }: ReconciliationRun) {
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

export type RunProgress = ReturnType<typeof runProgress>
