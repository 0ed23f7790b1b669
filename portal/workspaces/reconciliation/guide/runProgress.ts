import type { ReconciliationRun, Side } from '#core/api/bankAccountingRecords.ts'
import { isFinished, sideProgress } from '../totals.ts'

/** Without `actividad` nothing is known to be confirmed, and only `resumen` tells of matches that still wait. */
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
