/*
 * Lets a user see and change what the assistant has learned: remembered entries, the profile, and
 * the scripts and formats, which have numbered versions. The records come from memoriesOf in a
 * personal and a company part, and the routes change them in place. Both kinds of program are
 * switched, deleted and rolled back through changeProgram. Changing a company program or restoring
 * a company item needs an administrator session.
 */
import { type AssistantMemory, VOICE_MODES } from '#core/api/knowledgeRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { requireAdminSession } from './accounts/users.ts'
import { memoriesOf, type StoredFormat, type StoredScript, withoutArchived } from './memory/records.ts'

const MAX_PREVIEW_ROWS = 20

type Program = StoredFormat | StoredScript

/**
 * Versions count from 1 and the array from 0, so version 3 reads versions[2]. The history and the
 * idle record are kept out of the result.
 */
const withCurrentCode = <Kept extends Program>({ versions, idle: _, ...program }: Kept) => ({
  ...program,
  codigo: versions[program.version - 1] ?? '',
})

/**
 * Applies one change per call: deletion goes before switching on or off, and that before going
 * back a version. Going back lowers the number and keeps the newer code in the history, so version
 * 3 becomes 2, while version 1 is rejected. The program must be an element of the list, because
 * splice with an index of -1 would remove the last one instead.
 */
function changeProgram(
  list: Program[],
  program: Program,
  { activo, borrar, volver_version_anterior }: Record<string, unknown>,
) {
  if (borrar === true) list.splice(list.indexOf(program), 1)
  else if (typeof activo === 'boolean') program.activo = activo
  else if (volver_version_anterior !== true) rejectRequest(400, 'No entendimos el cambio.')
  else if (program.version === 1) rejectRequest(409, 'No hay una versión anterior.')
  else program.version -= 1
}

export default function addMemoryRoutes(demo: Demo) {
  const memoriesFor = (c: DemoContext) => memoriesOf(demo, c.var.session)
  const readBody = async (c: DemoContext) => await parseBody(c)

  // Items are passed by reference, which lets the restore route write to what it finds here. The
  // key of a format includes its scope, so a personal and a company format of the same name stay
  // apart, as in 'usuario/ventas' and 'empresa/ventas'.
  function learnedItems(c: DemoContext) {
    const { company, own } = memoriesFor(c)
    return [
      ...company.skills.map((item) => ({
        item,
        tipo: 'conocimiento',
        clave: item.nombre,
        titulo: item.titulo,
        propio: false,
      })),
      ...company.scripts.map((item) => ({
        item,
        tipo: 'script',
        clave: item.nombre,
        titulo: item.nombre,
        propio: false,
      })),
      ...[...own.formats, ...company.formats].map((item) => ({
        item,
        tipo: 'formato',
        clave: `${item.alcance}/${item.nombre}`,
        titulo: item.descripcion,
        propio: item.alcance === 'usuario',
      })),
    ]
  }

  // Any scope other than 'usuario' means the company.
  function findFormat(c: DemoContext) {
    const list = memoriesFor(c)[c.req.param('scope') === 'usuario' ? 'own' : 'company'].formats
    return {
      list,
      format:
        list.find(({ nombre }) => nombre === c.req.param('name')) ??
        rejectRequest(404, 'No encontramos esa plantilla.'),
    }
  }

  demo.api.get('/memory', (c) => {
    const { company, own } = memoriesFor(c)
    // Entries and formats are taken out because they are merged with the company's below. The
    // merged entries are sorted by id as text, so 10 comes before 9.
    const { entries, formats, ...personal } = own
    return c.json<AssistantMemory>({
      ...personal,
      memorias: [...company.entries, ...entries].toSorted((a, b) => `${a.id}`.localeCompare(`${b.id}`)),
      scripts: withoutArchived(company.scripts).map(withCurrentCode),
      formatos: withoutArchived([...formats, ...company.formats]).map(withCurrentCode),
      sin_uso: learnedItems(c).flatMap(({ item: { idle }, ...thing }) => {
        // An item without an idle record counts as in use and is left out.
        if (!idle) return []
        const ultimo_uso = demo.timestamp(-idle.days * DAY_MS)
        return { ...thing, ultimo_uso, estado: idle.archived ? 'archivado' : 'inactivo', fijado: Boolean(idle.pinned) }
      }),
    })
  })
  demo.api.delete('/memory/:id', (c) => {
    for (const shelf of Object.values(memoriesFor(c)))
      shelf.entries = shelf.entries.filter(({ id }) => id !== c.req.param('id'))
    return c.json({ ok: true })
  })
  demo.api.delete('/profile/:id', (c) => {
    const { own } = memoriesFor(c)
    for (const kind of ['perfil', 'estilo'] as const) own[kind] = own[kind].filter(({ id }) => id !== c.req.param('id'))
    return c.json({ ok: true })
  })
  demo.api.put('/profile/voz', async (c) => {
    const { voz } = await readBody(c)
    // An unknown mode is rejected before the assignment, so the stored one stays.
    memoriesFor(c).own.voz = VOICE_MODES.find((mode) => mode === voz) ?? rejectRequest(400, 'No conocemos esa opción.')
    return c.json({ ok: true })
  })
  demo.api.post('/curador/restaurar', async (c) => {
    const { tipo, clave, fijar } = await readBody(c)
    const { item, propio } =
      learnedItems(c).find((thing) => thing.tipo === tipo && thing.clave === clave) ??
      rejectRequest(404, 'Eso ya no existe.')
    if (!propio) requireAdminSession(c)
    // Pinning keeps the idle record and marks it. Otherwise the record is removed, which takes the
    // item off the list of unused things.
    item.idle = fijar && item.idle ? { ...item.idle, pinned: true } : undefined
    return c.json({ ok: true })
  })

  demo.api.patch('/scripts/:name', async (c) => {
    const { scripts } = memoriesOf(demo, requireAdminSession(c)).company
    const change = await readBody(c)
    changeProgram(
      scripts,
      scripts.find(({ nombre }) => nombre === c.req.param('name')) ?? rejectRequest(404, 'No encontramos ese script.'),
      change,
    )
    return c.json({ ok: true })
  })
  demo.api.get('/formats/:scope/:name/vista-previa', (c) => {
    const { format } = findFormat(c)
    // The table is asked for in the current version, so the preview follows when a format goes
    // back to an earlier one.
    const { columnas, filas } = format.table(scopeOf(demo, c.var.session), format.version)
    return c.json({ columnas, filas: filas.slice(0, MAX_PREVIEW_ROWS) })
  })
  demo.api.patch('/formats/:scope/:name', async (c) => {
    const change = await readBody(c)
    const { list, format } = findFormat(c)
    if (format.alcance === 'empresa') requireAdminSession(c)
    // Sharing is a move: the format leaves its list through the deletion branch, and the next line
    // adds a copy with the scope 'empresa' to the company's list. Other fields of the change are
    // ignored in that case.
    changeProgram(list, format, change.compartir ? { borrar: true } : change)
    if (change.compartir) memoriesFor(c).company.formats.push({ ...format, alcance: 'empresa' })
    return c.json({ ok: true })
  })
}
