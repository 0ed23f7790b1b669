import type { ReconciliationRun, RunFigures, Side } from '#core/api/bankAccountingRecords.ts'
import { SIDES } from '../movements.ts'
import { isFinished, sideProgress } from '../totals.ts'

/** Without `actividad` nothing is known to be confirmed, and only `resumen` tells of matches that still wait. */
export function runProgress({ actividad, resumen }: ReconciliationRun) {
  const countsOf = (side: Side) =>
    actividad?.[side] ?? {
      total: resumen?.[`movimientos_${side}`] ?? 0,
      pendientes: resumen?.[`pendientes_${side}`] ?? 0,
      ...{ confirmados: 0, propuestos: 0 },
    }
  const progress = sideProgress(countsOf('banco'), countsOf('contabilidad'))
  const openMatches = resumen?.propuestos ?? 0
  return { ...progress, openMatches, complete: isFinished(progress) && (Boolean(actividad) || !openMatches) }
}

export type RunProgress = ReturnType<typeof runProgress>

/** Where the net difference lies, in cents: in pending movements, or in groups that do not balance. */
export function differenceParts(figures: RunFigures, signB: number) {
  const centsOf = (key: keyof RunFigures) => Math.round((figures[key] ?? 0) * 100)
  const difference = centsOf('diferencia')
  const isUnknown = SIDES.some((side) => figures[`pendientes_${side}`] && figures[`importe_pendiente_${side}`] == null)
  const pending = isUnknown
    ? difference
    : centsOf('importe_pendiente_banco') - signB * centsOf('importe_pendiente_contabilidad')
  return { pending, unbalanced: difference - pending }
}
