/*
 * Builds the alerts about settlements that need attention. Each group of settlements goes through
 * `createAlert`, which gives a list of one alert or none, so the results can be spread into one
 * list. The alerts do not exclude each other: a settlement can count in several. The caller
 * decides which settlements are late.
 */
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { GRACE_DAYS } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { centsToUnits } from '../../routes/units.ts'
import { differenceFromSales, sumNetAmounts, unexplainedDifference } from './figures.ts'

const MAX_NAMED = 3

/** Returns the numbers of the latest settlements as a text. Users can search for these numbers. */
function listSettlementNumbers(settlements: Settlement[]) {
  // Takes the end of the list, so the settlements must be sorted oldest first for these to be the
  // latest.
  const numbers = settlements.slice(-MAX_NAMED).map(({ number }) => number)
  // With five settlements numbered 1 to 5, the text names 3, 4 and 5 and ends in "y 2 más".
  const more = settlements.length > MAX_NAMED ? [`${settlements.length - MAX_NAMED} más`] : []
  return `N.º\u00a0${new Intl.ListFormat('es').format([...numbers, ...more])}.`
}

/**
 * `detalle` is taken apart from the other words because the settlement numbers are added to it.
 */
function createAlert(
  settlements: Settlement[],
  { detalle, ...words }: Omit<WorkspaceAlert, 'cantidad'>,
): WorkspaceAlert[] {
  return settlements.length
    ? [{ ...words, detalle: `${detalle} ${listSettlementNumbers(settlements)}`, cantidad: settlements.length }]
    : []
}

/** Adds the absolute values, so that differences with opposite signs do not cancel each other. */
const sumDifferences = (settlements: Settlement[], centsOf: (one: Settlement) => number) =>
  centsToUnits(sumOf(settlements, (settlement) => Math.abs(centsOf(settlement))))

export function settlementAlerts(all: Settlement[], late: Settlement[]): WorkspaceAlert[] {
  // Both functions return cents, and `filter` drops only a result of 0, so differences of either
  // sign are kept.
  const [unbalanced, differingFromSales] = [all.filter(unexplainedDifference), all.filter(differenceFromSales)]
  // A net amount of 0 was reported and does not count as missing; only null does.
  const withoutNet = all.filter(({ netCents }) => netCents === null)
  return [
    ...createAlert(unbalanced, {
      tipo: 'no_cierran',
      tono: 'alerta',
      titulo: 'Liquidaciones que no cierran',
      detalle: 'El bruto menos los descuentos no da el neto.',
      importe: sumDifferences(unbalanced, unexplainedDifference),
    }),
    ...createAlert(late, {
      tipo: 'atrasadas_banco',
      tono: 'alerta',
      titulo: 'No llegaron al banco',
      detalle: `Su fecha de pago pasó hace más de ${GRACE_DAYS} días.`,
      importe: sumNetAmounts(late),
    }),
    ...createAlert(differingFromSales, {
      tipo: 'difieren_ventas',
      tono: 'aviso',
      titulo: 'No coinciden con las ventas',
      detalle: 'El bruto no es la suma de sus cupones.',
      importe: sumDifferences(differingFromSales, differenceFromSales),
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
