// Search, column filters and sorting over all lines of a run.
import { foldForSearch } from '#base/text.ts'
import { asList, asRecord, asText, parseJson } from '#base/values.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import type { OpenRun } from './ledger.ts'
import type { Line } from './lines.ts'

const MAX_VALUES = 200
const ALPHABET = new Intl.Collator('es', { numeric: true })

// The portal recognizes these exact texts and translates them.
const SIDE_WORDS = { banco: 'Banco Bank', contabilidad: 'Contable Accounting' }
const STATE_WORDS = {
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
function searchableAmount(cents: number) {
  const plain = (cents / 100).toFixed(2)
  return `${formatCentsForInput(cents)} ${plain} ${plain.replace('.', ',')}`
}

function amountColumn(centsOf: (line: Line) => number | null): Column {
  const ifPresent =
    <T>(write: (cents: number) => T) =>
    (line: Line) => {
      const cents = centsOf(line)
      return cents === null ? null : write(cents)
    }
  return { value: ifPresent(centsToUnits), typed: (line) => ifPresent(searchableAmount)(line) ?? '' }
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
  origen: { value: ({ side }) => SIDE_WORDS[side], typed: (line) => sourceName(open, line) },
  credito: amountColumn(({ cents }) => (cents > 0 ? cents : null)),
  debito: amountColumn(({ cents }) => (cents < 0 ? -cents : null)),
  saldo: amountColumn(({ balanceCents }) => balanceCents),
  estado: { value: (line) => STATE_WORDS[open.stateOfLine(line)] },
})

export const searchTexts = ({ date, text, reference, entry, cents }: Line) => [
  formatDate(date),
  text,
  reference,
  entry,
  searchableAmount(cents),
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
  // A column offers what the other filters leave, so that the user can add a second value to the first.
  const linesPassingOtherFilters = (column?: string) =>
    filteredByText.filter((line) =>
      choices.every(({ id, value, chosen }) => id === column || chosen.includes(`${value(line)}`)),
    )

  function offeredValuesOf(id: string, { value }: Column) {
    const distinct = [...new Set(linesPassingOtherFilters(id).map(value))].filter((value) => value || value === 0)
    const sorted = distinct.sort((a, b) => (typeof a === 'number' ? a - Number(b) : ALPHABET.compare(`${a}`, `${b}`)))
    return sorted.slice(0, MAX_VALUES).map(String)
  }

  const { campo, direccion } = asRecord(orden)
  const query = { buscar: asText(buscar), orden: asText(campo), dir: asText(direccion), pagina, limite }
  const sorts = Object.fromEntries(columns.map(([id, { value }]) => [id, value]))
  return {
    ...pageOf(linesPassingOtherFilters(), query, { search: searchTexts, sorts }),
    offeredValues: () => Object.fromEntries(columns.map(([id, column]) => [id, offeredValuesOf(id, column)])),
  }
}
