import type { EntryForm } from '#core/api/ledgerApi.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { formatBookAmount, localToday } from '../booksLabels.ts'
import { formatPlainAmount, parseLineAmount } from './entryAmounts.ts'

/** A line as typed. Its `key` stays the same when lines above it are removed. */
export type TypedLine = { key: number; cuentaId: string; debe: string; haber: string; glosa: string }
export type TypedEntry = { fecha: string; glosa: string; lines: TypedLine[] }
type ParsedLine = { line: TypedLine } & Record<'debit' | 'credit', ReturnType<typeof parseLineAmount>>

let lastKey = 0
export const emptyEntryLine = (): TypedLine => ({ key: ++lastKey, cuentaId: '', debe: '', haber: '', glosa: '' })

/** Converts a draft to the texts that the editor shows. Without a draft, returns an entry with two empty lines. */
export function toTypedEntry(draft?: JournalEntry): TypedEntry {
  const lines = (draft?.lineas ?? []).map(({ cuentaId, debeCentavos, haberCentavos, glosa }) => ({
    ...emptyEntryLine(),
    cuentaId,
    debe: formatPlainAmount(debeCentavos),
    haber: formatPlainAmount(haberCentavos),
    glosa: glosa ?? '',
  }))
  return {
    fecha: draft?.fecha ?? localToday(),
    glosa: draft?.glosa ?? '',
    lines: lines.length ? lines : [emptyEntryLine(), emptyEntryLine()],
  }
}

/** Replaces the keys of a recovered entry's lines, since new lines may already use the same keys. */
export const regenerateLineKeys = ({ lines, ...typed }: TypedEntry): TypedEntry => ({
  ...typed,
  lines: lines.map((line) => ({ ...line, key: emptyEntryLine().key })),
})

const parsedLines = new WeakMap<TypedLine, ParsedLine>()

/**
 * Parses the amounts of a line. The result is cached, so that a typed digit does not parse all lines of a long entry
 * again.
 */
function parseLineAmounts(line: TypedLine): ParsedLine {
  const parsed = parsedLines.get(line) ?? {
    line,
    debit: parseLineAmount(line.debe),
    credit: parseLineAmount(line.haber),
  }
  parsedLines.set(line, parsed)
  return parsed
}

const isNonEmptyLine = ({ cuentaId, debe, haber, glosa }: TypedLine) => cuentaId || debe || haber || glosa

const isSameLine = (line: TypedLine, other?: TypedLine) =>
  (['cuentaId', 'debe', 'haber', 'glosa'] as const).every((field) => line[field] === other?.[field])

/** Returns whether the user has changed the entry. Empty lines do not count. */
export function hasEntryChanged(now: TypedEntry, start: TypedEntry) {
  const [lines, before] = [now.lines.filter(isNonEmptyLine), start.lines.filter(isNonEmptyLine)]
  if (now.fecha !== start.fecha || now.glosa !== start.glosa || lines.length !== before.length) return true
  return !lines.every((line, index) => isSameLine(line, before[index]))
}

/** Checks a typed entry. Returns its totals, the problems that prevent saving, and the data to send. */
export function checkEntry({ fecha, glosa, lines }: TypedEntry) {
  const parsed = lines.map(parseLineAmounts)
  const debitCents = parsed.reduce((sum, { debit }) => sum + debit.centavos, 0)
  const creditCents = parsed.reduce((sum, { credit }) => sum + credit.centavos, 0)
  const difference = debitCents - creditCents
  const complete = parsed.filter(({ line, debit, credit }) => line.cuentaId && !debit.centavos !== !credit.centavos)

  const problems = [
    !glosa.trim() && 'Escribí el concepto del asiento.',
    !fecha && 'Elegí la fecha.',
    lines.some(({ cuentaId, debe, haber }) => !cuentaId && (debe || haber)) && 'Falta elegir la cuenta de una línea.',
    parsed.some(({ debit, credit }) => debit.error || credit.error) && 'Hay un importe que no se entiende.',
    lines.some(({ debe, haber }) => debe.trim() && haber.trim()) &&
      'Cada línea va en el debe o en el haber, no en los dos.',
    complete.length < 2 && 'Un asiento necesita al menos dos líneas con cuenta e importe.',
    difference !== 0 &&
      `No cuadra: falta ${formatBookAmount(Math.abs(difference))} en el ${difference > 0 ? 'haber' : 'debe'}.`,
  ].filter((problem) => problem !== false)

  const form: EntryForm = {
    fecha,
    glosa: glosa.trim(),
    lineas: complete.map(({ line, debit, credit }) => ({
      cuenta: line.cuentaId,
      ...(debit.centavos ? { debeCentavos: debit.centavos } : { haberCentavos: credit.centavos }),
      glosa: line.glosa.trim() || undefined,
    })),
  }
  return { debitCents, creditCents, problems, form }
}
