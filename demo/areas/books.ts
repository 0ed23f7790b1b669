import { asRecord } from '#base/values.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { postEntry } from '../company/journal/actions.ts'
import type { Demo, DemoContext } from '../demo.ts'
import { accountNamed, addAccount, adoptChart, chartView, deleteAccount, editAccount } from './books/accounts.ts'
import { confirmRules, postPeriod, rulesView, trayView } from './books/automatic.ts'
import { ALL_TIME, type Books, booksFor, booksToWrite, companiesFor, periodFrom } from './books/books.ts'
import { draftNamed, entriesPage, entryNamed, entryView, saveDraft, voidEntry } from './books/entries.ts'
import { accountLedger, financialStatements, trialBalance } from './books/reports.ts'
import { vatBookView, vatFile, vatRows } from './books/vatBook.ts'
import { statementsFile, trialBalanceFile } from './books/workbooks.ts'
import {
  addYear,
  approveClosing,
  askToClose,
  closingView,
  pendingClosing,
  setMonth,
  summaryView,
} from './books/years.ts'

type Write = (books: Books, request: { id: string; body: Record<string, unknown> }) => unknown

export default function ledger(demo: Demo) {
  const { api } = demo

  const read = (path: string, view: (books: Books, query: Record<string, string>) => object) =>
    api.get(`/ledger${path}`, (c) => c.json(view(booksFor(demo, c), { ...c.req.query(), ...c.req.param() })))

  const writeWith = (permission: Permission) => (method: string, path: string, write: Write) =>
    api.on(method, `/ledger${path}`, async (c: DemoContext) => {
      const { books, body } = await booksToWrite(demo, c, permission)
      return c.json(write(books, { id: c.req.param('id') ?? '', body }) ?? { ok: true })
    })
  const [edit, close] = [writeWith('editar_contabilidad'), writeWith('cerrar_ejercicio')]

  function report<Report extends object>(
    path: string,
    view: (books: Books, query: Record<string, string>) => Report,
    file: (books: Books, report: Report) => Response,
  ) {
    api.get(`/ledger${path}`, (c) => {
      const books = booksFor(demo, c)
      const figures = view(books, c.req.query())
      return c.req.query('formato') === 'xlsx' ? file(books, figures) : c.json<object>(figures)
    })
  }

  api.get('/ledger/companies', (c) => c.json({ sociedades: companiesFor(demo, c) }))
  read('/resumen', summaryView)

  read('/plan', (books) => ({ cuentas: chartView(books) }))
  edit('POST', '/plan/adoptar', adoptChart)
  edit('POST', '/plan/cuentas', (books, { body }) => ({ id: addAccount(books, asRecord(body.cuenta)).id }))
  edit('PUT', '/plan/cuentas/:id', (books, { id, body }) =>
    editAccount(books, accountNamed(books, id), asRecord(body.cuenta)),
  )
  edit('DELETE', '/plan/cuentas/:id', (books, { id }) => deleteAccount(books, accountNamed(books, id)))

  edit('POST', '/ejercicios', (books, { body }) => ({ id: addYear(books, body).id }))
  close('POST', '/periodos/:id/cerrar', (books, { id }) => setMonth(books, id, true))
  close('POST', '/periodos/:id/reabrir', (books, { id }) => setMonth(books, id, false))
  read('/cierres', (books) => ({
    cierres: books.kept.closings.filter(({ state }) => state === 'pendiente').map((one) => closingView(books, one)),
  }))
  close('POST', '/ejercicios/:id/solicitar-cierre', (books, { id }) => askToClose(books, id))
  close('POST', '/cierres/:id/aprobar', (books, { id }) => approveClosing(books, pendingClosing(books, id)))
  close('POST', '/cierres/:id/rechazar', (books, { id }) => {
    pendingClosing(books, id).state = 'rechazado'
  })

  read('/asientos', entriesPage)
  read('/asientos/:id', (books, { id = '' }) => entryView(books, entryNamed(books, id)))
  edit('POST', '/asientos', (books, { body }) => entryView(books, saveDraft(books, asRecord(body.asiento))))
  edit('PUT', '/asientos/:id', (books, { id, body }) =>
    entryView(books, saveDraft(books, asRecord(body.asiento), draftNamed(books, id))),
  )
  edit('DELETE', '/asientos/:id', (books, { id }) => {
    books.journal.entries.splice(books.journal.entries.indexOf(draftNamed(books, id)), 1)
  })
  edit('POST', '/asientos/:id/contabilizar', (books, { id }) =>
    entryView(books, postEntry(books.company, entryNamed(books, id), books.user.name)),
  )
  edit('POST', '/asientos/:id/anular', (books, { id }) => ({
    reversion: entryView(books, voidEntry(books, entryNamed(books, id))),
  }))

  read('/mayor', accountLedger)
  report('/sumas-saldos', trialBalance, trialBalanceFile)
  report('/estados-contables', financialStatements, statementsFile)

  api.get('/ledger/iva-digital', (c) => {
    const books = booksFor(demo, c, c.var.session.company ?? companiesFor(demo, c)[0]?.id)
    const { tipo = '', formato, ...dates } = c.req.query()
    const period = periodFrom(dates, ALL_TIME)
    const rows = vatRows(books, tipo, period)
    const name = ['iva', tipo, books.owner, dates.desde, dates.hasta].filter(Boolean).join('-')
    return formato ? vatFile(rows, formato, name) : c.json(vatBookView(rows))
  })

  read('/reglas', (books) => ({ reglas: rulesView(books) }))
  read('/pendientes', (books) => ({ pendientes: trayView(books) }))
  edit('POST', '/reglas/confirmar-estandar', (books) => ({ confirmadas: confirmRules(books) }))
  edit('POST', '/contabilizar-automaticos', (books, { body }) =>
    postPeriod(books, periodFrom(body, { desde: '', hasta: '' })),
  )
}
