import { searchWords } from '#base/text.ts'
import { asRecord } from '#base/values.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { postEntry } from '../company/journal/actions.ts'
import type { Demo, DemoContext } from '../demo.ts'
import {
  addAccount,
  adoptStandardChart,
  chartOfAccountsView,
  deleteAccount,
  editAccount,
  findAccount,
} from './books/accounts.ts'
import { confirmRules, pendingPostings, postingRules, postOperationsOfPeriod } from './books/automaticPosting.ts'
import {
  ALL_TIME,
  type Books,
  parseBookPeriod,
  parseBooksRequest,
  requestedBooks,
  visibleCompanies,
} from './books/books.ts'
import { entriesPage, entryView, findDraftEntry, findEntry, saveDraftEntry, voidEntry } from './books/entries.ts'
import { accountLedger, financialStatements, trialBalance } from './books/reports.ts'
import { exportVatBook, vatBookView, vatRows } from './books/vatBook.ts'
import { exportFinancialStatements, exportTrialBalance } from './books/workbooks.ts'
import {
  addYear,
  approveYearClosing,
  booksSummary,
  closingView,
  findPendingClosing,
  requestYearClosing,
  setMonthClosed,
} from './books/years.ts'

type Write = (books: Books, request: { id: string; body: Record<string, unknown> }) => unknown

export default function addLedgerRoutes(demo: Demo) {
  const { api } = demo

  const addGetRoute = (path: string, view: (books: Books, query: Record<string, string>) => object) =>
    api.get(`/ledger${path}`, (c) => c.json(view(requestedBooks(demo, c), { ...c.req.query(), ...c.req.param() })))

  const writeRouteAdder = (permission: Permission) => (method: string, path: string, write: Write) =>
    api.on(method, `/ledger${path}`, async (c: DemoContext) => {
      const { books, body } = await parseBooksRequest(demo, c, permission)
      return c.json(write(books, { id: c.req.param('id') ?? '', body }) ?? { ok: true })
    })
  const [addEditRoute, addClosingRoute] = [writeRouteAdder('editar_contabilidad'), writeRouteAdder('cerrar_ejercicio')]

  function addReportRoute<Report extends object>(
    path: string,
    view: (books: Books, query: Record<string, string>) => Report,
    file: (books: Books, report: Report) => Response,
  ) {
    api.get(`/ledger${path}`, (c) => {
      const books = requestedBooks(demo, c)
      const figures = view(books, c.req.query())
      return c.req.query('formato') === 'xlsx' ? file(books, figures) : c.json<object>(figures)
    })
  }

  api.get('/ledger/companies', (c) => c.json({ sociedades: visibleCompanies(demo, c) }))
  addGetRoute('/resumen', booksSummary)

  addGetRoute('/plan', (books) => ({ cuentas: chartOfAccountsView(books) }))
  addEditRoute('POST', '/plan/adoptar', adoptStandardChart)
  addEditRoute('POST', '/plan/cuentas', (books, { body }) => ({ id: addAccount(books, asRecord(body.cuenta)).id }))
  addEditRoute('PUT', '/plan/cuentas/:id', (books, { id, body }) =>
    editAccount(books, findAccount(books, id), asRecord(body.cuenta)),
  )
  addEditRoute('DELETE', '/plan/cuentas/:id', (books, { id }) => deleteAccount(books, findAccount(books, id)))

  addEditRoute('POST', '/ejercicios', (books, { body }) => ({ id: addYear(books, body).id }))
  addClosingRoute('POST', '/periodos/:id/cerrar', (books, { id }) => setMonthClosed(books, id, true))
  addClosingRoute('POST', '/periodos/:id/reabrir', (books, { id }) => setMonthClosed(books, id, false))
  addGetRoute('/cierres', (books) => ({
    cierres: books.stored.closings
      .filter(({ state }) => state === 'pendiente')
      .map((closing) => closingView(books, closing)),
  }))
  addClosingRoute('POST', '/ejercicios/:id/solicitar-cierre', (books, { id }) => requestYearClosing(books, id))
  addClosingRoute('POST', '/cierres/:id/aprobar', (books, { id }) =>
    approveYearClosing(books, findPendingClosing(books, id)),
  )
  addClosingRoute('POST', '/cierres/:id/rechazar', (books, { id }) => {
    findPendingClosing(books, id).state = 'rechazado'
  })

  addGetRoute('/asientos', entriesPage)
  addGetRoute('/asientos/:id', (books, { id = '' }) => entryView(books, findEntry(books, id)))
  addEditRoute('POST', '/asientos', (books, { body }) =>
    entryView(books, saveDraftEntry(books, asRecord(body.asiento))),
  )
  addEditRoute('PUT', '/asientos/:id', (books, { id, body }) =>
    entryView(books, saveDraftEntry(books, asRecord(body.asiento), findDraftEntry(books, id))),
  )
  addEditRoute('DELETE', '/asientos/:id', (books, { id }) => {
    books.journal.entries.splice(books.journal.entries.indexOf(findDraftEntry(books, id)), 1)
  })
  addEditRoute('POST', '/asientos/:id/contabilizar', (books, { id }) =>
    entryView(books, postEntry(books.company, findEntry(books, id), books.user.name)),
  )
  addEditRoute('POST', '/asientos/:id/anular', (books, { id }) => ({
    reversion: entryView(books, voidEntry(books, findEntry(books, id))),
  }))

  addGetRoute('/mayor', accountLedger)
  addReportRoute('/sumas-saldos', trialBalance, exportTrialBalance)
  addReportRoute('/estados-contables', financialStatements, exportFinancialStatements)

  api.get('/ledger/iva-digital', (c) => {
    const books = requestedBooks(demo, c, c.var.session.company ?? visibleCompanies(demo, c)[0]?.id)
    const { tipo = '', formato, ...dates } = c.req.query()
    const period = parseBookPeriod(dates, ALL_TIME)
    const rows = vatRows(books, tipo, period)
    // The file is named after the company's name, because companies of different clients can have the same id.
    const owner = visibleCompanies(demo, c).find(({ id }) => id === books.owner)
    const words = searchWords(owner?.nombre).replaceAll(' ', '-')
    const name = ['iva', tipo, words, dates.desde, dates.hasta].filter(Boolean).join('-')
    return formato ? exportVatBook(rows, formato, name) : c.json(vatBookView(rows))
  })

  addGetRoute('/reglas', (books) => ({ reglas: postingRules(books) }))
  addGetRoute('/pendientes', (books) => ({ pendientes: pendingPostings(books) }))
  addEditRoute('POST', '/reglas/confirmar-estandar', (books) => ({ confirmadas: confirmRules(books) }))
  addEditRoute('POST', '/contabilizar-automaticos', (books, { body }) =>
    postOperationsOfPeriod(books, parseBookPeriod(body, { desde: '', hasta: '' })),
  )
}
