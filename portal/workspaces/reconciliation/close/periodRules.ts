import type { RunEntry, Side } from '#core/api/bankAccountingRecords.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { monthOf } from '#locale/calendar.ts'

const MOST_RUNS = 12

export type PreviousRunOption = { id: string; label: string }

export const exceptionKey = ({ lado, rowId }: ReconciliationException) => `${lado}:${rowId}`

/** Signed, over all exceptions of a side that are neither resolved nor adjusted. */
export const openCents = (items: ReconciliationException[], side: Side) =>
  items
    .filter(({ lado, estado }) => lado === side && estado !== 'resuelta' && estado !== 'ajustada')
    .reduce((sum, { importeCentavos }) => sum + importeCentavos, 0)

function optionOf({ id, nombre_asociacion, desde }: RunEntry): PreviousRunOption {
  const name = nombre_asociacion || id.slice(0, 8)
  return { id, label: desde ? `${name} (${monthOf(desde)})` : name }
}

/**
 * The runs whose items can be carried into `current`. Only the latest earlier one of the same sources is `suggested`:
 * any other would bring another account's items in one click. It is offered however far down the history it stands.
 */
export function previousRuns(runs: RunEntry[], current: RunEntry | undefined, currentId: string) {
  const others = runs.filter(({ id }) => id !== currentId)
  const start = current?.desde
  const suggested = others
    .filter(({ asociacion, desde }) => asociacion === current?.asociacion && start && desde && desde < start)
    .sort((a, b) => `${a.desde}`.localeCompare(`${b.desde}`))
    .at(-1)
  const first = others.slice(0, MOST_RUNS)
  if (suggested && !first.includes(suggested)) first.splice(-1, 1, suggested)
  return { options: first.map(optionOf), suggested: suggested?.id ?? '' }
}
