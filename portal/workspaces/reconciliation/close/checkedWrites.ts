import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { ControlCenterData, ReconciliationException } from '#core/api/periodCloseRecords.ts'
import type { Adjustment, PreparedPeriod } from '#core/api/reconciliation.ts'
import { isSettled } from './periodRules.ts'

const figuresToSign = ({ certificacion, ...center }: ControlCenterData) => [
  center.totalAbiertas,
  center.importeAbiertoAbsCentavos,
  center.totalResueltas,
  certificacion?.preparadoPor,
]

/** Throws if a colleague has resolved items or prepared the period since the user saw it. */
async function assertPeriodUnchanged(corridaId: Id, kind: string, shown: ControlCenterData) {
  const now = await apiClient.reconcileControlCentro(corridaId, kind)
  assertUnchanged(figuresToSign(now), figuresToSign(shown))
}

/**
 * The writes of the period's close that are right only for the data that the user saw (`shown`). They throw if a
 * colleague has changed it since. `kind` is the type of the run.
 */
export const checkedWrites = {
  async adjust(adjustment: Adjustment, kind: string, shown: ReconciliationException) {
    const { items } = await apiClient.reconcileControlCentro(adjustment.corridaId, kind)
    const now = items.find(({ lado, rowId }) => lado === shown.lado && rowId === shown.rowId)
    // A colleague who works on the same list may have posted the adjustment already, or resolved the item otherwise.
    const progressOf = (item: ReconciliationException) => [isSettled(item), Boolean(item.ledgerEntryId)]
    assertUnchanged(now && progressOf(now), progressOf(shown))
    return apiClient.reconcileControlAjusteAsiento(adjustment)
  },
  async prepare(period: PreparedPeriod, kind: string, shown: ControlCenterData) {
    // The sums in `period` were calculated from `shown`. The second reviewer would certify them without seeing them.
    await assertPeriodUnchanged(period.corridaId, kind, shown)
    return apiClient.reconcileControlPreparar(period)
  },
  async certify(corridaId: Id, kind: string, shown: ControlCenterData) {
    await assertPeriodUnchanged(corridaId, kind, shown)
    return apiClient.reconcileControlAprobar(corridaId)
  },
}
