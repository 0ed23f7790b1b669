// What has been decided in a run. The lines themselves belong to the company's records.
import { hasPermission } from '#core/access.ts'
import type { DecisionHistoryEntry, ReconciliationMovement, Side } from '#core/api/bankAccountingRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { administratorName, type Organization } from '../../accounts.ts'
import { type Company, companyOf } from '../../company/company.ts'
import { AUTOMATIC_AUTHOR } from '../../company/journal/postSources.ts'
import { byDate } from '../../company/money/movements.ts'
import { sumOf } from '../../company/sums.ts'
import { stateOf } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { type Close, isCertified, newClose } from './close.ts'
import { keyOf, type Line, linesOf } from './lines.ts'
import type { Run } from './runs.ts'

/** Nobody has reviewed the matches of this many recent days yet. */
const UNREVIEWED_DAYS = 10
/** The checks of this many recent days stay open on both sides, so that users can match them by hand. */
const OPEN_CHECK_DAYS = 45
/** In a run that is behind, nothing of this many recent days has been compared. */
const UNCOMPARED_DAYS = 35

export type Group = {
  id: string
  number: number
  title: string
  manual: boolean
  author: string
  confirmed: boolean
  version: number
  members: Line[]
}

type Ledger = {
  run: Run
  revision: number
  lastNumber: number
  /** Sorted oldest first, like the history. */
  groups: Map<string, Group>
  history: DecisionHistoryEntry[]
  /** The keys of the lines that existed at the last request. */
  seen: Set<string>
  rulesApproved: boolean
  close: Close
  /** The lines of the period itself. In a certified period, they stay as they were signed. */
  own: Line[]
  /** The groups of other runs that contain lines of this one. */
  elsewhere: Group[]
}

const ledgersOf = stateOf((_: Organization) => new Map<string, Ledger>())

export const sideCents = (lines: Line[], side: Side) => sumOf(lines, (line) => (line.side === side ? line.cents : 0))
export const differenceOf = ({ sign }: Run, lines: Line[]) =>
  sideCents(lines, 'banco') - sign * sideCents(lines, 'contabilidad')

export function addGroup(ledger: Ledger, fields: Omit<Group, 'id' | 'number' | 'version'>): Group {
  ledger.lastNumber += 1
  const group = { ...fields, id: `grupo-${ledger.lastNumber}`, number: ledger.lastNumber, version: 1 }
  ledger.groups.set(group.id, group)
  return group
}

const groupsByLine = (groups: Iterable<Group>) =>
  new Map([...groups].flatMap((group) => group.members.map((line) => [keyOf(line), group] as const)))

/** Groups everything that the rules left open, as if a user had matched it by hand before the period was certified. */
function groupRemainingLines(ledger: Ledger, lines: Line[]) {
  const taken = groupsByLine(ledger.groups.values())
  const members = lines.filter((line) => !taken.has(keyOf(line)))
  const author = ledger.close.certification?.preparadoPor ?? ''
  if (members.length) addGroup(ledger, { title: 'Partidas del cierre', manual: true, author, confirmed: true, members })
}

const hasBothSides = (lines: Line[]) => new Set(lines.map(({ side }) => side)).size === 2

/**
 * Updates the groups after the company's records have changed. A removed line, such as a voided collection, leaves its
 * group. The rest of the group has to be reviewed again, or no longer matches anything. A new line is proposed with the
 * other lines of its record.
 */
function updateGroups(ledger: Ledger, run: Run, lines: Line[], seededOn: string) {
  const keys = new Set(lines.map(keyOf))
  if (keys.size === ledger.seen.size && keys.isSubsetOf(ledger.seen)) return
  for (const group of ledger.groups.values()) {
    const members = group.members.filter((line) => keys.has(keyOf(line)))
    if (members.length === group.members.length) continue
    if (hasBothSides(members)) Object.assign(group, { members, confirmed: false, version: group.version + 1 })
    else ledger.groups.delete(group.id)
  }

  const taken = groupsByLine(ledger.groups.values())
  const [reviewedUntil, checksUntil] = [addDays(seededOn, -UNREVIEWED_DAYS), addDays(seededOn, -OPEN_CHECK_DAYS)]
  const isOpenCheck = ({ source, date }: Line) => source?.kind === 'check' && date > checksUntil
  const isSeed = ledger.revision === 0
  const isLeftOut = ({ date }: Line) => isSeed && run.start === 'behind' && date > addDays(seededOn, -UNCOMPARED_DAYS)
  const free = lines.filter((line) => line.source && !isOpenCheck(line) && !isLeftOut(line) && !taken.has(keyOf(line)))
  for (const members of Map.groupBy(free, ({ source }) => source).values()) {
    if (!hasBothSides(members) || members.every((line) => ledger.seen.has(keyOf(line)))) continue
    const confirmed = isSeed && !differenceOf(run, members) && members.every(({ date }) => date <= reviewedUntil)
    const title = members.find(({ side }) => side === 'banco')?.text.slice(0, 80) ?? ''
    addGroup(ledger, { title, manual: false, author: AUTOMATIC_AUTHOR, confirmed, members })
  }
  if (isSeed && run.start === 'certified') groupRemainingLines(ledger, lines)
  ledger.seen = keys
  ledger.revision += 1
}

function carriedLines(company: Company, { carried }: Close): Line[] {
  const homes = new Map([...carried.values()].map(({ run }) => [run.entry.id, run]))
  return [...homes.values()].flatMap((run) => linesOf(company, run).filter((line) => carried.has(keyOf(line))))
}

/** Returns a run's confirmed groups as they appear in other runs that contain one of their lines. */
const confirmedGroupsOf = ({ run, groups }: Ledger): Group[] =>
  [...groups.values()]
    .filter(({ confirmed }) => confirmed)
    .map((group) => ({ ...group, id: `${run.entry.id}-${group.id}`, title: `En el período ${run.entry.nombre}` }))

/** Returns a run in its current state, for one request. */
export function openRun(scope: Scope, run: Run) {
  const { demo, session } = scope
  const company = companyOf(session.organization, demo)
  const ledgers = ledgersOf(session.organization, demo)
  const current = linesOf(company, run)
  const ledger: Ledger = ledgers.get(run.entry.id) ?? {
    run,
    revision: 0,
    lastNumber: 0,
    groups: new Map(),
    history: [],
    seen: new Set(),
    rulesApproved: run.start === 'approved' || run.start === 'certified',
    close: newClose(run, administratorName(session.organization)),
    own: current,
    elsewhere: [],
  }
  ledgers.set(run.entry.id, ledger)
  // A line that was carried over is in several runs, but is matched in only one.
  const sharesLines = (other: Ledger) =>
    other !== ledger && (other.close.carried.size > 0 || ledger.close.carried.size > 0)
  // A certified run keeps the amounts that were signed. What comes later is added when it is reopened.
  if (!isCertified(ledger.close)) {
    ledger.own = current
    ledger.elsewhere = [...ledgers.values()].filter(sharesLines).flatMap(confirmedGroupsOf)
  }
  const { own } = ledger
  const changedSince = new Set(current.map(keyOf)).symmetricDifference(new Set(own.map(keyOf))).size
  const elsewhere = groupsByLine(ledger.elsewhere)
  const isElsewhere = (line: Line) => elsewhere.has(keyOf(line))
  const here = [...own, ...carriedLines(company, ledger.close)].filter((line) => !isElsewhere(line)).sort(byDate)
  updateGroups(ledger, run, here, company.seededOn)

  // If another run has matched lines of this one, show them as a group, so that the totals of this run still add up.
  const settled = Map.groupBy(own.filter(isElsewhere), (line) => elsewhere.get(keyOf(line)))
  const parts = [...settled].flatMap(([group, members]) => (group ? { ...group, members } : []))
  const groups = [...ledger.groups.values(), ...parts]
  const lines = [...here, ...own.filter(isElsewhere)].sort(byDate)
  const groupByLine = groupsByLine(groups)
  const groupOf = (line: Line) => groupByLine.get(keyOf(line))
  function stateOfLine(line: Line): ReconciliationMovement['estado'] {
    const group = groupOf(line)
    if (!group) return 'pendiente'
    return group.confirmed ? 'confirmado' : 'propuesto'
  }
  const mayDecide = !isCertified(ledger.close) && hasPermission(session.user.access, 'editar_datos')
  return { scope, company, run, ledger, own, changedSince, lines, groups, groupOf, stateOfLine, mayDecide }
}

export type OpenRun = ReturnType<typeof openRun>
