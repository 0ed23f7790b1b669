import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { GRACE_DAYS } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { centsToUnits } from '../../routes/units.ts'
import { closingDifference, salesDifference, sumNet } from './figures.ts'

const MAX_NAMED = 3

/** Returns the numbers of the latest settlements, by which the search finds them. */
function listNumbers(settlements: Settlement[]) {
  const numbers = settlements.slice(-MAX_NAMED).map(({ number }) => number)
  const more = settlements.length > MAX_NAMED ? [`${settlements.length - MAX_NAMED} más`] : []
  return `N.º\u00a0${new Intl.ListFormat('es').format([...numbers, ...more])}.`
}

function createAlert(
  settlements: Settlement[],
  { detalle, ...words }: Omit<WorkspaceAlert, 'cantidad'>,
): WorkspaceAlert[] {
  return settlements.length
    ? [{ ...words, detalle: `${detalle} ${listNumbers(settlements)}`, cantidad: settlements.length }]
    : []
}

/** Adds the absolute values. Otherwise differences with opposite signs would cancel each other. */
const sumDifferences = (settlements: Settlement[], centsOf: (one: Settlement) => number) =>
  centsToUnits(sumOf(settlements, (settlement) => Math.abs(centsOf(settlement))))

export function settlementAlerts(all: Settlement[], late: Settlement[]): WorkspaceAlert[] {
  const [unbalanced, unlikeSlips] = [all.filter(closingDifference), all.filter(salesDifference)]
  const withoutNet = all.filter(({ netCents }) => netCents === null)
  return [
    ...createAlert(unbalanced, {
      tipo: 'no_cierran',
      tono: 'alerta',
      titulo: 'Liquidaciones que no cierran',
      detalle: 'El bruto menos los descuentos no da el neto.',
      importe: sumDifferences(unbalanced, closingDifference),
    }),
    ...createAlert(late, {
      tipo: 'atrasadas_banco',
      tono: 'alerta',
      titulo: 'No llegaron al banco',
      detalle: `Su fecha de pago pasó hace más de ${GRACE_DAYS} días.`,
      importe: sumNet(late),
    }),
    ...createAlert(unlikeSlips, {
      tipo: 'difieren_ventas',
      tono: 'aviso',
      titulo: 'No coinciden con las ventas',
      detalle: 'El bruto no es la suma de sus cupones.',
      importe: sumDifferences(unlikeSlips, salesDifference),
    }),
    ...createAlert(withoutNet, {
      tipo: 'sin_importe',
      tono: 'aviso',
      titulo: 'Sin neto informado',
      detalle: 'Se suman al bruto, pero no al neto liquidado.',
      importe: null,
    }),
  ]
}
