/*
 * Registers the HTTP routes that read and change an organization's own tables, the changes that
 * wait for approval, and the sources and rules attached to them. Handlers look up their table or
 * row in the organization's state, which later requests also see. Writes go through parseWrite
 * first, which checks the permission and gathers author, time, region and body; only then are rows
 * looked up and values validated. Failed lookups and checks end the request through rejectRequest,
 * so the code after them can rely on a valid subject.
 */
import { asRecord, parseJson } from '#base/values.ts'
import type { ObjectPendingChange } from '#core/api/objectRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { regionByCode } from '#locale/regions.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { findRow, findTable, type Row, rowTitle, type Table } from './objects/records.ts'
import { ownTablesOf } from './objects/seed.ts'
import { parseValues } from './objects/values.ts'
import { relatedRowsView, rowsView } from './objects/views.ts'
import { addRow, applyValues, changeRow, describeChanges, importRows, setRemoved } from './objects/writes.ts'

const ROW = '/objects/:key/rows/:id'

const findItem = <Item extends { id: string }>(items: Item[], c: DemoContext, notFoundMessage: string) =>
  items.find(({ id }) => id === c.req.param('id')) ?? rejectRequest(404, notFoundMessage)

/**
 * Without an `objeto` parameter, the query gives undefined, which is in the list, so items of
 * every table pass.
 */
const isRequestedTable = (c: DemoContext, key: string) => [undefined, key].includes(c.req.query('objeto'))

export default function addDataObjectRoutes(demo: Demo) {
  const { api } = demo
  const ownTablesFor = (c: DemoContext) => ownTablesOf(c.var.session.organization, demo)
  const requestedTable = (c: DemoContext) => findTable(ownTablesFor(c), c.req.param('key'))
  const requestedRow = (c: DemoContext) => findRow(requestedTable(c), c.req.param('id') ?? '')

  // The permission is checked before the body is read, so a user without it gets that rejection
  // whatever was sent.
  async function parseWrite(c: DemoContext, permission: Permission = 'editar_datos') {
    const { user, organization } = requirePermission(c.var.session, permission)
    const body = await parseBody(c)
    const at = demo.timestamp()
    return { ownTables: ownTablesFor(c), author: user, at, region: regionByCode(organization.country), body }
  }

  function requireValidValues(
    { ownTables, body, region }: Awaited<ReturnType<typeof parseWrite>>,
    table: Table,
    row?: Row,
  ) {
    // Passing the stored values lets a partial change leave out a required field that the row
    // already has; a new row has none to fall back on.
    const { values, problem } = parseValues(ownTables, table, asRecord(body.valores), region, row?.values)
    return values ?? rejectRequest(400, problem)
  }

  api.get('/objects/:key/rows', (c) =>
    c.json(rowsView(ownTablesFor(c), requestedTable(c), c.req.query(), parseJson(c.req.query('filtro')))),
  )
  // toReversed makes a copy: the stored history must stay oldest first, because its first entry
  // tells where the row came from.
  api.get(`${ROW}/history`, (c) => c.json(requestedRow(c).history.toReversed()))
  api.get(`${ROW}/related`, (c) =>
    c.json(relatedRowsView(scopeOf(demo, c.var.session), ownTablesFor(c), requestedTable(c), requestedRow(c))),
  )

  api.post('/objects/:key/rows', async (c) => {
    const write = await parseWrite(c)
    // The values are checked while the arguments are evaluated, so a bad one rejects the request
    // before addRow runs.
    return c.json(addRow(write, requestedTable(c), requireValidValues(write, requestedTable(c)), 'pantalla'))
  })

  api.patch(ROW, async (c) => {
    // The array is evaluated from left to right, so the permission check comes before the table
    // and row lookups.
    const [write, table, row] = [await parseWrite(c), requestedTable(c), requestedRow(c)]
    if (row.removed) rejectRequest(409, 'Esa fila está dada de baja. Restaurala para cambiarla.')
    return c.json(changeRow(write, table, row, requireValidValues(write, table, row)))
  })

  // Removal only marks the row, which is why the same handler can restore it with the opposite
  // flag.
  const createRemovalHandler = (removed: boolean) => async (c: DemoContext) => {
    setRemoved(await parseWrite(c), requestedRow(c), removed)
    return c.json({ ok: true })
  }
  api.delete(ROW, createRemovalHandler(true))
  api.post(`${ROW}/restore`, createRemovalHandler(false))

  api.post('/objects/:key/import', async (c) => {
    const write = await parseWrite(c)
    return c.json(importRows(write, requestedTable(c), write.body))
  })

  api.get('/object-pending', (c) => {
    const ownTables = ownTablesFor(c)
    const waiting = ownTables.pending.filter(({ table }) => isRequestedTable(c, table.definition.clave))
    return c.json(
      waiting.map(
        ({ id, table, row, values, author, at }): ObjectPendingChange => ({
          id,
          titulo: rowTitle(table, row),
          solicitante: author.name,
          creado: at,
          cambios: describeChanges(ownTables, table, row, values),
        }),
      ),
    )
  })

  // Approves or discards a waiting change. Any `aprobar` other than true drops the change without
  // applying it. Both outcomes take it off the list, so a second attempt gets a 404.
  api.post('/object-pending/:id', async (c) => {
    const write = await parseWrite(c, 'aprobar_datos')
    const { pending } = write.ownTables
    // From here to the splice nothing is awaited, so no other request can resolve the same change
    // in between.
    const change = findItem(pending, c, 'Ese cambio ya fue resuelto.')
    if (write.body.aprobar === true) {
      // Only approval needs a second person; an author who has the permission may still discard
      // the change.
      if (change.author.username === write.author.username)
        rejectRequest(403, 'Este cambio lo pediste vos: lo tiene que aprobar otra persona.')
      applyValues(write, change.table, change.row, change.values, 'aprobacion')
    }
    // Removed last, so a rejection above leaves the change waiting.
    pending.splice(pending.indexOf(change), 1)
    return c.json({ ok: true })
  })

  for (const list of ['sources', 'rules'] as const) {
    const itemsOf = (c: DemoContext): Array<{ id: string; objeto: string; activo: boolean }> => ownTablesFor(c)[list]
    api.get(`/object-${list}`, (c) => c.json(itemsOf(c).filter(({ objeto }) => isRequestedTable(c, objeto))))
    api.patch(`/object-${list}/:id`, async (c) => {
      const { body } = await parseWrite(c, 'automatizar')
      // Writes to the stored item itself; anything but a literal true switches it off.
      findItem(itemsOf(c), c, 'Eso ya no existe.').activo = body.activo === true
      return c.json({ ok: true })
    })
  }

  api.post('/object-sources/:id/run', async (c) => {
    const { ownTables, at } = await parseWrite(c)
    const source = findItem(ownTables.sources, c, 'Esa fuente ya no existe.')
    if (source.tipo !== 'datos') rejectRequest(400, 'Esta fuente se actualiza cuando llega un archivo.')
    if (!source.activo) rejectRequest(409, 'La fuente está pausada. Reactivala para actualizarla.')
    // Records a run that found nothing: the counts are zero, the last error is cleared, and no
    // rows change.
    Object.assign(source, {
      ultima_corrida: at,
      ultimo_resultado: { nuevas: 0, actualizadas: 0, total_errores: 0 },
      ultimo_error: null,
    })
    return c.json({ ok: true })
  })
}
