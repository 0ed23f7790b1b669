// Search, column filters and sorting over all lines of a run.
import { foldForSearch } from '#base/text.ts'
import { asList, asRecord, asText, parseJson } from '#base/values.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import type { Line } from './lines.ts'
import type { OpenRun } from './openRun.ts'

const MAX_VALUES = 200
const COLLATOR = new Intl.Collator('es', { numeric: true })

// The portal recognizes these exact texts and translates them.
const SIDE_LABELS = { banco: 'Banco Bank', contabilidad: 'Contable Accounting' }
const STATE_LABELS = {
  pendiente: 'Pendiente Pending',
  propuesto: 'Por revisar To review',
  confirmado: 'Conciliado Reconciled',
}

type Value = string | number | null | undefined
type Column = {
  value: (line: Line) => Value
  /** The text that a user would type to find the value, if it differs. */
  typed?: (line: Line) => string
}

/** Returns an amount with and without thousands separators, and with either decimal separator, for the search. */
function formatAmountForSearch(cents: number) {
  const plain = (cents / 100).toFixed(2)
  return `${formatCentsForInput(cents)} ${plain} ${plain.replace('.', ',')}`
}

function createLineAmountColumn(centsOf: (line: Line) => number | null): Column {
  const ifPresent =
    <T>(write: (cents: number) => T) =>
    (line: Line) => {
      const cents = centsOf(line)
      return cents === null ? null : write(cents)
    }
  return { value: ifPresent(centsToUnits), typed: (line) => ifPresent(formatAmountForSearch)(line) ?? '' }
}

export const sourceName = ({ run }: OpenRun, { side }: Line) =>
  side === 'banco' ? run.entry.origen_banco : run.entry.origen_empresa

const columnsOf = (open: OpenRun): Record<string, Column> => ({
  fecha: { value: ({ date }) => date, typed: ({ date }) => formatDate(date) },
  concepto: { value: ({ text }) => text },
  referencia: { value: ({ reference }) => reference },
  asiento: { value: ({ entry }) => entry },
  cuenta: { value: ({ account }) => account },
  moneda: { value: () => 'ARS' },
  origen: { value: ({ side }) => SIDE_LABELS[side], typed: (line) => sourceName(open, line) },
  credito: createLineAmountColumn(({ cents }) => (cents > 0 ? cents : null)),
  debito: createLineAmountColumn(({ cents }) => (cents < 0 ? -cents : null)),
  saldo: createLineAmountColumn(({ balanceCents }) => balanceCents),
  estado: { value: (line) => STATE_LABELS[open.stateOfLine(line)] },
})

export const lineSearchTexts = ({ date, text, reference, entry, cents }: Line) => [
  formatDate(date),
  text,
  reference,
  entry,
  formatAmountForSearch(cents),
]

function visibleLines({ scope, lines, stateOfLine }: OpenRun) {
  const { origen, solo_pendientes } = scope.filters
  if (origen === 'pendientes') return lines.filter((line) => stateOfLine(line) === 'pendiente')
  return lines.filter(
    (line) => line.side === origen && (solo_pendientes !== 'true' || stateOfLine(line) !== 'confirmado'),
  )
}

/** Returns the requested page, newest first unless it is sorted, and the values that each column's filter offers. */
export function worktableOf(open: OpenRun) {
  const { tabla, pagina, limite } = open.scope.filters
  const { buscar, filtros, valores, orden } = asRecord(parseJson(tabla))
  const columns = Object.entries(columnsOf(open))

  let filteredByText = visibleLines(open).reverse()
  for (const [id, { value, typed }] of columns) {
    const text = foldForSearch(asText(asRecord(filtros)[id]).trim())
    if (text)
      filteredByText = filteredByText.filter((line) =>
        foldForSearch(`${value(line) ?? ''} ${typed?.(line) ?? ''}`).includes(text),
      )
  }
  const choices = columns
    .map(([id, { value }]) => ({ id, value, chosen: asList(asRecord(valores)[id]) }))
    .filter(({ chosen }) => chosen.length)
  // Offer the values of all lines that pass the filters of the other columns, so that the user can select a second
  // value in this column.
  const linesPassingOtherFilters = (column?: string) =>
    filteredByText.filter((line) =>
      choices.every(({ id, value, chosen }) => id === column || chosen.includes(`${value(line)}`)),
    )

  function offeredValuesOf(id: string, { value }: Column) {
    const distinct = [...new Set(linesPassingOtherFilters(id).map(value))].filter((value) => value || value === 0)
    const sorted = distinct.sort((a, b) => (typeof a === 'number' ? a - Number(b) : COLLATOR.compare(`${a}`, `${b}`)))
    return sorted.slice(0, MAX_VALUES).map(String)
  }

  const { campo, direccion } = asRecord(orden)
  const query = { buscar: asText(buscar), orden: asText(campo), dir: asText(direccion), pagina, limite }
  const sorts = Object.fromEntries(columns.map(([id, { value }]) => [id, value]))
  return {
    ...pageOf(linesPassingOtherFilters(), query, { search: lineSearchTexts, sorts }),
    offeredValues: () => Object.fromEntries(columns.map(([id, column]) => [id, offeredValuesOf(id, column)])),
  }
}
