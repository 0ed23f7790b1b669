import { isValidDay, monthOf } from '#locale/calendar.ts'
import { rejectRequest } from '../../demo.ts'
import type { Company } from '../company.ts'
import { sumOf } from '../sums.ts'
import type { Entry, EntryLine, Journal } from './records.ts'

export type NewEntry = Pick<Entry, 'company' | 'date' | 'text' | 'lines' | 'createdBy'> &
  Partial<Pick<Entry, 'kind' | 'source' | 'reverses'>>

export const entryTotalCents = ({ lines }: Pick<Entry, 'lines'>) => sumOf(lines, ({ debitCents }) => debitCents)

export const isMonthClosed = ({ closedMonths }: Journal, { company, date }: Pick<Entry, 'company' | 'date'>) =>
  closedMonths.get(company)?.has(monthOf(date)) ?? false

/** Adds an entry without checking it. A draft does not have to balance, and counts in no report. */
export function addDraftEntry(journal: Journal, fields: NewEntry): Entry {
  journal.entriesCreated += 1
  const entry: Entry = {
    id: `asi-${journal.entriesCreated}`,
    company: fields.company,
    currency: 'ARS',
    date: fields.date,
    number: null,
    kind: fields.kind ?? 'manual',
    state: 'borrador',
    text: fields.text,
    lines: fields.lines,
    source: fields.source ?? null,
    createdBy: fields.createdBy,
    postedBy: null,
    reverses: fields.reverses ?? null,
    reversedBy: null,
  }
  journal.entries.push(entry)
  return entry
}

/** Posts an entry without checking it. Only for functions of this folder that have already checked the entry. */
export function postWithoutChecks({ numbers }: Journal, entry: Entry, author = entry.createdBy): Entry {
  entry.number = (numbers.get(entry.company) ?? 0) + 1
  entry.state = 'contabilizado'
  entry.postedBy = author
  numbers.set(entry.company, entry.number)
  return entry
}

export function requireOpenMonth(journal: Journal, entry: Pick<Entry, 'company' | 'date'>) {
  if (!isValidDay(entry.date)) rejectRequest(400, 'La fecha del asiento no es válida.')
  if (isMonthClosed(journal, entry))
    rejectRequest(409, 'Ese mes está cerrado. Reabrilo o usá una fecha de un mes abierto.')
}

function requireValidLine(journal: Journal, company: string, { account, debitCents, creditCents }: EntryLine) {
  if (account.company !== company || !journal.chart.includes(account)) {
    rejectRequest(400, 'Una de las cuentas no está en el plan de esta empresa.')
  }
  if (!account.postable || !account.active)
    rejectRequest(400, `La cuenta ${account.code} ${account.name} no recibe asientos.`)
  const [lesser, greater] = [Math.min(debitCents, creditCents), Math.max(debitCents, creditCents)]
  if (lesser !== 0 || greater <= 0 || !Number.isSafeInteger(greater)) {
    rejectRequest(400, 'Cada línea lleva un importe mayor que cero, en el debe o en el haber.')
  }
}

/** Checks and posts a draft, or a new entry that was never a draft. */
export function postEntry({ journal }: Company, entry: Entry | NewEntry, author = entry.createdBy): Entry {
  if ('state' in entry && entry.state !== 'borrador') rejectRequest(409, 'Ese asiento ya está contabilizado.')
  requireOpenMonth(journal, entry)
  if (!entry.text.trim()) rejectRequest(400, 'Escribí el concepto del asiento.')
  if (entry.lines.length < 2) rejectRequest(400, 'Un asiento lleva al menos dos líneas.')
  for (const line of entry.lines) requireValidLine(journal, entry.company, line)
  if (entryTotalCents(entry) !== sumOf(entry.lines, ({ creditCents }) => creditCents)) {
    rejectRequest(400, 'El asiento no balancea: el debe y el haber tienen que sumar lo mismo.')
  }
  return postWithoutChecks(journal, 'state' in entry ? entry : addDraftEntry(journal, entry), author)
}

/** Posts the entries of a year's end. They always balance, and may use closed months and inactive accounts. */
export function postYearEnd({ journal }: Company, entry: NewEntry & { kind: 'cierre' | 'apertura' }) {
  return entry.lines.length ? postWithoutChecks(journal, addDraftEntry(journal, entry)) : undefined
}

/** Voids an entry: posts a reversal with debit and credit swapped, and returns the reversal. */
export function reverseEntry({ journal, demo }: Company, entry: Entry, author: string, date = demo.today()): Entry {
  if (entry.state === 'borrador') rejectRequest(409, 'Un borrador no se anula: se descarta.')
  if (entry.state === 'anulado') rejectRequest(409, 'Ese asiento ya está anulado.')
  if (entry.kind === 'reversion') rejectRequest(409, 'Una reversión no se puede anular.')
  requireOpenMonth(journal, { company: entry.company, date })
  entry.state = 'anulado'
  entry.reversedBy = addDraftEntry(journal, {
    company: entry.company,
    date,
    kind: 'reversion',
    text: `Reversión del asiento ${entry.number}: ${entry.text}`,
    lines: entry.lines.map((line) => ({ ...line, debitCents: line.creditCents, creditCents: line.debitCents })),
    createdBy: author,
    reverses: entry,
  })
  return postWithoutChecks(journal, entry.reversedBy)
}
