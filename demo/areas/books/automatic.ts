import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { AutoPostingResult, PendingPosting, PostingRule } from '#workspaces/books/automatic/postingApi.ts'
import type { LedgerId } from '../../company/journal/chart.ts'
import { type Posting, postingsOf } from '../../company/journal/postings.ts'
import { postSources } from '../../company/journal/postSources.ts'
import { refuse, stateOf } from '../../demo.ts'
import { type Books, isWithin, yearOn } from './books.ts'

const RULES: Array<[account: LedgerId, label: string]> = [
  ['ventas', 'Ventas facturadas'],
  ['ventas-con-tarjeta', 'Ventas cobradas con tarjeta'],
  ['iva-debito', 'IVA de las ventas'],
  ['deudores', 'Ventas a cobrar'],
  ['caja', 'Cobros y pagos en efectivo'],
  ['compras', 'Compras de mercadería'],
  ['iva-credito', 'IVA de las compras'],
  ['proveedores', 'Compras a pagar'],
  ['aranceles', 'Descuentos de las liquidaciones'],
  ['gastos-bancarios', 'Cargos del banco'],
]

const ODD_OPERATIONS = [
  ['Venta POS', 3, 'Se cobró con una tarjeta de regalo, y ese medio de pago no tiene regla.'],
  ['Cierre de caja', 6, 'No hay una regla para los sobrantes de caja.'],
  ['Compra', 11, 'Es un bien de uso, y solo la mercadería tiene regla.'],
] as const

const keptFor = stateOf((_: Books['kept']) => ({}) as { confirmed?: boolean; tray?: Map<string, PendingPosting> })

/** Books that came with automatic entries have their rules confirmed, and a few operations that none of them fits. */
function postingOf({ kept, company, owner, entries }: Books) {
  const state = keptFor(kept, company.demo)
  state.confirmed ??= entries.some(({ kind }) => kind === 'automatico')
  state.tray ??= new Map(
    (state.confirmed ? ODD_OPERATIONS : []).map(([origenKind, daysAgo, detalle]) => {
      const id = `${owner}-${daysAgo}`
      return [id, { id, origenKind, detalle, fecha: formatDate(addDays(company.seededOn, -daysAgo)) }]
    }),
  )
  return state as Required<typeof state>
}

export const rulesView = (books: Books): PostingRule[] =>
  RULES.flatMap(([id, etiqueta]) => {
    const account = books.chart.find((one) => one.id === id)
    const estado = postingOf(books).confirmed ? 'confirmada' : 'plantilla'
    return account ? { id, etiqueta, cuentaCodigo: account.code, cuentaNombre: account.name, estado } : []
  })

export const trayView = (books: Books) => [...postingOf(books).tray.values()]

export function confirmRules(books: Books) {
  if (!books.chart.length) refuse(409, 'Primero armá el plan de cuentas.')
  postingOf(books).confirmed = true
  return rulesView(books).length
}

const withoutRules = ({ company, owner }: Books, period: BookPeriod) => ({
  posted: 0,
  skipped: 0,
  pending: postingsOf(company, owner)
    .filter(({ date }) => isWithin(period, date))
    .map((posting): Posting & { reason: string } => ({ ...posting, reason: 'Falta confirmar su regla.' })),
})

export function postPeriod(books: Books, period: BookPeriod): AutoPostingResult {
  const { company, journal, owner, user } = books
  const ends = books.kept.years.map(({ hasta }) => addDays(hasta, 1)).filter((day) => isWithin(period, day))
  if (![period.desde, ...ends].every((day) => yearOn(books, day))) {
    refuse(409, 'El período tiene días sin ejercicio. Crealo desde el Resumen.')
  }
  const { confirmed, tray } = postingOf(books)
  const { posted, skipped, pending } = confirmed
    ? postSources(company, owner, period.desde, period.hasta, user.name)
    : withoutRules(books, period)
  for (const key of tray.keys()) if (journal.posted.has(key)) tray.delete(key)
  for (const { key, text, date, reason } of pending) {
    tray.set(key, { id: key, origenKind: text, fecha: formatDate(date), detalle: reason })
  }
  return { contabilizados: posted, omitidosIdempotentes: skipped, pendientes: tray.size }
}
