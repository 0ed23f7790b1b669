import type { RunEntry, Side } from '#core/api/bankAccountingRecords.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { monthOf } from '#locale/calendar.ts'

const MAX_RUNS = 12

export type PreviousRunOption = { id: string; label: string }

export const exceptionKey = ({ lado, rowId }: ReconciliationException) => `${lado}:${rowId}`

export const isResolvedOrAdjusted = ({ estado }: ReconciliationException) =>
  estado === 'resuelta' || estado === 'ajustada'

/** Returns the signed sum of one side's exceptions that are neither resolved nor adjusted. */
export const sumOpenCents = (items: ReconciliationException[], side: Side) =>
  items
    .filter((item) => item.lado === side && !isResolvedOrAdjusted(item))
    .reduce((sum, { importeCentavos }) => sum + importeCentavos, 0)

function toRunOption({ id, nombre_asociacion, desde }: RunEntry): PreviousRunOption {
  const name = nombre_asociacion || id.slice(0, 8)
  return { id, label: desde ? `${name} (${monthOf(desde)})` : name }
}

/**
 * Returns the runs whose items can be carried forward into `current`: earlier runs of the same account, newest first.
 */
export const findPreviousRuns = (runs: RunEntry[], current?: RunEntry): PreviousRunOption[] =>
  runs
    .filter(({ id, asociacion, desde }) => {
      const isLater = current?.desde && desde && desde >= current.desde
      return asociacion === current?.asociacion && id !== current.id && !isLater
    })
    .sort((a, b) => `${b.desde ?? ''}`.localeCompare(`${a.desde ?? ''}`))
    .slice(0, MAX_RUNS)
    .map(toRunOption)
