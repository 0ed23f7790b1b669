import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import type { PayoutFilter } from '#core/api/collectionRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumNetAmounts } from '../settlements/figures.ts'

/** Each alert begins with the filter that is applied to the list when the user clicks the alert. */
const ALERTS = [
  ['atrasadas', 'alerta', 'No llegaron al banco', 'Ya tendrían que haber llegado y no están en el extracto'],
  ['sin_cruzar', 'aviso', 'Sin cruzar con el banco', 'Todavía no se buscaron en el extracto'],
  ['sin_banco', 'aviso', 'Falta el extracto', 'El banco todavía no mandó el extracto de esos días'],
  ['sin_neto', 'aviso', 'Sin neto informado', 'No se suman a ningún total neto'],
] as const

export const payoutAlerts = (payoutsMatching: (filter: PayoutFilter) => Settlement[]): WorkspaceAlert[] =>
  ALERTS.flatMap(([tipo, tono, titulo, reason]) => {
    const payouts = payoutsMatching(tipo)
    const [since] = payouts.map(({ payday }) => payday).sort()
    if (!since) return []
    const platforms = new Intl.ListFormat('es').format(new Set(payouts.map(({ terminal }) => terminal.processor.name)))
    const detalle = `${reason}: ${platforms}, desde el ${formatDate(since)}.`
    return { tipo, tono, titulo, detalle, cantidad: payouts.length, importe: sumNetAmounts(payouts) }
  })
