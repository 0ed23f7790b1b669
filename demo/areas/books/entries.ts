import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { EntriesPage, EntrySummary, JournalEntry } from '#core/api/ledgerRecords.ts'
import { addDraftEntry, entryTotalCents, requireOpenMonth, reverseEntry } from '../../company/journal/actions.ts'
import type { Entry } from '../../company/journal/records.ts'
import { rejectRequest } from '../../demo.ts'
import { type Filters, pageOf } from '../../routes/pageOf.ts'
import { findById } from '../../routes/requestValues.ts'
import { findAccount } from './accounts.ts'
import { type Books, fiscalYearOn } from './books.ts'

export const findEntry = ({ entries }: Books, id: string) => findById(entries, id, 'ese asiento')

export function findDraftEntry(books: Books, id: string) {
  const entry = findEntry(books, id)
  return entry.state === 'borrador' ? entry : rejectRequest(409, 'Ese asiento ya está contabilizado.')
}

const entryRow = (entry: Entry): EntrySummary => ({
  id: entry.id,
  numero: entry.number,
  fecha: entry.date,
  glosa: entry.text,
  tipo: entry.kind,
  estado: entry.state,
  totalCentavos: entryTotalCents(entry),
})

/** Returns a page of entries, latest day first. Within a day, the entry that was written last comes first. */
export function entriesPage({ entries }: Books, filters: Filters): EntriesPage {
  const wanted = entries
    .filter(({ state }) => !filters.estado || state === filters.estado)
    .reverse()
    .sort((a, b) => b.date.localeCompare(a.date))
  const { rows, total, page, pages } = pageOf(wanted, filters, { search: ({ text }) => [text] })
  return { items: rows.map(entryRow), total, pagina: page, paginas: pages }
}

export const entryView = (books: Books, entry: Entry): JournalEntry => ({
  ...entryRow(entry),
  ejercicio: fiscalYearOn(books, entry.date)?.name ?? '',
  creadoPor: entry.createdBy,
  contabilizadoPor: entry.postedBy,
  reversadoPor: entry.reversedBy?.id,
  reversaDe: entry.reverses?.id,
  lineas: entry.lines.map(({ account, text, debitCents, creditCents }, index) => ({
    lineNo: index + 1,
    cuentaId: account.id,
    cuentaCodigo: account.code,
    cuentaNombre: account.name,
    glosa: text,
    debeCentavos: debitCents,
    haberCentavos: creditCents,
    origenImporte: (entry.reverses ?? entry).kind === 'manual' ? 'persona' : 'documento',
  })),
})

function requireBookableDate(books: Books, date: string) {
  requireOpenMonth(books.journal, { company: books.owner, date })
  if (!fiscalYearOn(books, date))
    rejectRequest(409, 'Esa fecha no está en ningún ejercicio. Creá el ejercicio desde el Resumen.')
}

/** Saves a draft. The debits and credits of a draft may differ. */
export function saveDraftEntry(books: Books, sent: Record<string, unknown>, draft?: Entry): Entry {
  const fields = {
    date: asText(sent.fecha),
    text: asText(sent.glosa).trim() || rejectRequest(400, 'Escribí el concepto del asiento.'),
    lines: asList(sent.lineas)
      .map(asRecord)
      .map((line) => ({
        account: findAccount(books, line.cuenta),
        text: asText(line.glosa),
        debitCents: asNumber(line.debeCentavos) ?? 0,
        creditCents: asNumber(line.haberCentavos) ?? 0,
      })),
  }
  requireBookableDate(books, fields.date)
  if (draft) return Object.assign(draft, fields)
  return addDraftEntry(books.journal, { ...fields, company: books.owner, createdBy: books.user.name })
}

export function voidEntry(books: Books, entry: Entry) {
  if (entry.kind === 'cierre' || entry.kind === 'apertura') {
    rejectRequest(409, 'Los asientos de apertura y de cierre no se anulan: corregilos con un asiento de ajuste.')
  }
  requireBookableDate(books, books.today)
  return reverseEntry(books.company, entry, books.user.name)
}
