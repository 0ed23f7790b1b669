/*
 * Applies a user's decision to an open run. applyDecision checks permission and certification,
 * then sends the action either to a change of the whole run or to one that works on a single
 * group. After a group action, changeGroup raises the group's version and removes it if it is
 * empty. Last, recordDecision raises the run's revision and adds to its history, so a request that
 * fails earlier leaves no entry there.
 */
import { asList, asText } from '#base/values.ts'
import { rejectRequest } from '../../demo.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { requireCurrentVersion } from '../../routes/writes.ts'
import { requireNotCertified } from './close.ts'
import { type Line, lineKey } from './lines.ts'
import { addGroup, type Group, type OpenRun } from './openRun.ts'
import { approveRules, confirmAutomaticGroups } from './rules.ts'

const MAX_TITLE_LENGTH = 80

type Body = Record<string, unknown>

/** Returns the lines whose ids are in `a` and `b`, or fails if one is missing. */
export function findLines(lines: Line[], { a, b }: Body): Line[] {
  // The side is part of the key, so equal ids on the two sides stay apart, and the Set merges
  // repeated ids. With `a` = ['m1', 'm1'] and `b` = ['m1'], two lines must be found.
  const keys = new Set([
    ...asList(a).map((id) => lineKey({ side: 'banco', id: asText(id) })),
    ...asList(b).map((id) => lineKey({ side: 'contabilidad', id: asText(id) })),
  ])
  const found = lines.filter((line) => keys.has(lineKey(line)))
  // Without this, an empty selection would find 0 of 0 lines and pass the comparison below.
  if (!keys.size) rejectRequest(400, 'Elegí al menos un movimiento.')
  return found.length === keys.size
    ? found
    : rejectRequest(409, 'Alguno de esos movimientos ya no está. Actualizá la vista.')
}

function findGroup({ ledger, groups }: OpenRun, { grupo }: Body) {
  // `groups` also holds groups that come from other runs, while `ledger.groups` holds those that
  // can be changed here. The difference decides between 409 and 404.
  const isElsewhere = groups.some(({ id }) => id === grupo)
  return (
    ledger.groups.get(asText(grupo)) ??
    (isElsewhere
      ? rejectRequest(409, 'Esa partida se concilió en otro período. Abrilo para cambiarla.')
      : rejectRequest(404, 'Esa conciliación ya no existe. Actualizá la vista.'))
  )
}

function findUnchangedGroup(open: OpenRun, body: Body) {
  const group = findGroup(open, body)
  requireCurrentVersion(group, body.revision_grupo)
  return group
}

function parseTitle({ titulo }: Body) {
  const title = asText(titulo).trim()
  return title.length <= MAX_TITLE_LENGTH
    ? title
    : rejectRequest(400, `El título admite hasta ${MAX_TITLE_LENGTH} caracteres.`)
}

function matchLines(open: OpenRun, body: Body) {
  // The revision covers the whole run, so a new match fails if any decision was recorded since the
  // user loaded the data. Adding to an existing group checks that group's version as well.
  requireCurrentVersion({ version: open.ledger.revision }, body.revision_fuente)
  const members = findLines(open.lines, body)
  if (members.some(open.groupOf)) rejectRequest(409, 'Alguno de esos movimientos ya está en una conciliación.')
  const byHand = { manual: true, author: open.scope.session.user.name }
  if (!body.grupo) return addGroup(open.ledger, { ...byHand, title: parseTitle(body), confirmed: true, members })
  const group = findUnchangedGroup(open, body)
  if (!group.confirmed) rejectRequest(409, 'Confirmá esa coincidencia antes de agregarle movimientos.')
  return Object.assign(group, byHand, { members: [...group.members, ...members] })
}

function confirmGroup(open: OpenRun, body: Body) {
  const group = findGroup(open, body)
  return group.confirmed
    ? rejectRequest(409, 'Esa coincidencia ya estaba confirmada.')
    : Object.assign(group, { confirmed: true })
}

function unmatchLines(open: OpenRun, body: Body) {
  const group = findUnchangedGroup(open, body)
  // Searches only the group's own lines, so a line from elsewhere fails. Releasing all of them
  // leaves an empty group, which changeGroup deletes.
  const released = new Set(findLines(group.members, body))
  return Object.assign(group, { members: group.members.filter((line) => !released.has(line)) })
}

/** Each function checks first, then changes one group and returns it. */
const ACTIONS = new Map<unknown, (open: OpenRun, body: Body) => Group>([
  ['conciliar_manual', matchLines],
  ['confirmar', confirmGroup],
  ['desconciliar_parcial', unmatchLines],
  ['deshacer', (open, body) => Object.assign(findUnchangedGroup(open, body), { members: [] })],
  ['editar_titulo', (open, body) => Object.assign(findUnchangedGroup(open, body), { title: parseTitle(body) })],
])

/** These actions change the whole run. */
const RUN_ACTIONS = new Map<unknown, (open: OpenRun, body: Body) => void>([
  ['aprobar_regla', approveRules],
  ['confirmar_aprobadas', confirmAutomaticGroups],
])

function changeGroup(open: OpenRun, body: Body) {
  const applyAction = ACTIONS.get(body.accion) ?? rejectRequest(400, 'Esa acción no existe.')
  const group = applyAction(open, body)
  group.version += 1
  // The deleted group is still returned, because the history needs its title and number.
  if (!group.members.length) open.ledger.groups.delete(group.id)
  return group
}

/** Records a decision and raises the revision, so that nobody can decide with outdated data. */
export function recordDecision({ ledger, scope }: OpenRun, accion: string, group?: Group) {
  ledger.revision += 1
  const created_at = scope.demo.timestamp()
  ledger.history.push({
    accion,
    titulo: group?.title,
    numero: group?.number,
    usuario: scope.session.user.name,
    created_at,
  })
}

export function applyDecision(open: OpenRun, body: Body) {
  requirePermission(open.scope.session, 'editar_datos')
  requireNotCertified(open.ledger.close)
  const changeRun = RUN_ACTIONS.get(body.accion)
  changeRun?.(open, body)
  // changeGroup runs while the arguments are evaluated, before anything is recorded. It also
  // rejects actions that are in neither map.
  recordDecision(open, asText(body.accion), changeRun ? undefined : changeGroup(open, body))
}
