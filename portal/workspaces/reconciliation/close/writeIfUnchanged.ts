import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { ControlCenterData, ReconciliationException } from '#core/api/periodCloseRecords.ts'
import type { Adjustment, PreparedPeriod } from '#core/api/reconciliation.ts'
import { isResolvedOrAdjusted } from './periodRules.ts'

const pickFiguresToCompare = ({ certificacion, ...center }: ControlCenterData) => [
  center.totalAbiertas,
  center.importeAbiertoAbsCentavos,
  center.totalResueltas,
  certificacion?.preparadoPor,
]

/** Throws if a colleague has resolved items or prepared the period since the user saw it. */
async function assertPeriodUnchanged(corridaId: Id, kind: string, shown: ControlCenterData) {
  const now = await apiClient.reconcileControlCentro(corridaId, kind)
  assertUnchanged(pickFiguresToCompare(now), pickFiguresToCompare(shown))
}

/**
 * Writes that first check the data that the user saw (`shown`), and throw if a colleague has changed it since. `kind`
 * is the type of the run.
 */
export const writeIfUnchanged = {
  async adjust(adjustment: Adjustment, kind: string, shown: ReconciliationException) {
    const { items } = await apiClient.reconcileControlCentro(adjustment.corridaId, kind)
    const now = items.find(({ lado, rowId }) => lado === shown.lado && rowId === shown.rowId)
    // A colleague who works on the same list may already have posted the adjustment or resolved the item.
    const progressOf = (item: ReconciliationException) => [isResolvedOrAdjusted(item), Boolean(item.ledgerEntryId)]
    assertUnchanged(now && progressOf(now), progressOf(shown))
    return apiClient.reconcileControlAjusteAsiento(adjustment)
  },
  async prepare(period: PreparedPeriod, kind: string, shown: ControlCenterData) {
    // The sums in `period` were calculated from `shown`. If they were outdated, the second reviewer would not notice.
    await assertPeriodUnchanged(period.corridaId, kind, shown)
    return apiClient.reconcileControlPreparar(period)
  },
  async certify(corridaId: Id, kind: string, shown: ControlCenterData) {
    await assertPeriodUnchanged(corridaId, kind, shown)
    return apiClient.reconcileControlAprobar(corridaId)
  },
}
