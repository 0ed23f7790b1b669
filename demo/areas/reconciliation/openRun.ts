// What is stored for a run: its groups, the decisions and the close. The lines come from the company's records.
import { hasPermission } from '#core/access.ts'
import type { DecisionHistoryEntry, ReconciliationMovement, Side } from '#core/api/bankAccountingRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { administratorName, type Organization } from '../../accounts.ts'
import { type Company, companyOf } from '../../company/company.ts'
import { AUTOMATIC_AUTHOR } from '../../company/journal/postMissingEntries.ts'
import { compareByDate } from '../../company/money/movements.ts'
import { sumOf } from '../../company/sums.ts'
import { statePerOwner } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { type CloseRecord, createCloseRecord, isCertified } from './close.ts'
import { type Line, lineKey, linesOf } from './lines.ts'
import type { Run } from './runs.ts'

/** The number of recent days whose matches nobody has reviewed yet. */
const UNREVIEWED_DAYS = 10
/** The number of recent days whose checks are left unmatched, so that users can match them by hand. */
const OPEN_CHECK_DAYS = 45
/** The number of recent days that have not been compared yet in a run that is `behind`. */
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

type StoredRun = {
  run: Run
  revision: number
  lastNumber: number
  /** Sorted oldest first, like the history. */
  groups: Map<string, Group>
  history: DecisionHistoryEntry[]
  /** The keys of the lines that existed at the last request. */
  seen: Set<string>
  rulesApproved: boolean
  close: CloseRecord
  /** The lines of the period itself. In a certified period, they stay as they were signed. */
  own: Line[]
  /** The confirmed groups of the runs that may share lines with this run, including groups without such a line. */
  elsewhere: Group[]
}

const storedRunsOf = statePerOwner((_: Organization) => new Map<string, StoredRun>())

export const sumSideCents = (lines: Line[], side: Side) => sumOf(lines, (line) => (line.side === side ? line.cents : 0))
export const differenceBetweenSides = ({ sign }: Run, lines: Line[]) =>
  sumSideCents(lines, 'banco') - sign * sumSideCents(lines, 'contabilidad')

export function addGroup(ledger: StoredRun, fields: Omit<Group, 'id' | 'number' | 'version'>): Group {
  ledger.lastNumber += 1
  const group = { ...fields, id: `grupo-${ledger.lastNumber}`, number: ledger.lastNumber, version: 1 }
  ledger.groups.set(group.id, group)
  return group
}

const groupsByLine = (groups: Iterable<Group>) =>
  new Map([...groups].flatMap((group) => group.members.map((line) => [lineKey(line), group] as const)))

/** Groups everything that the rules left open, as if a user had matched it by hand before the period was certified. */
function groupRemainingLines(ledger: StoredRun, lines: Line[]) {
  const taken = groupsByLine(ledger.groups.values())
  const members = lines.filter((line) => !taken.has(lineKey(line)))
  const author = ledger.close.certification?.preparadoPor ?? ''
  if (members.length) addGroup(ledger, { title: 'Partidas del cierre', manual: true, author, confirmed: true, members })
}

const hasBothSides = (lines: Line[]) => new Set(lines.map(({ side }) => side)).size === 2

/**
 * Updates the groups after the company's records have changed. If a group loses a line, such as a voided collection, it
 * has to be reviewed again, or is removed. New lines form groups with the other lines of the same record.
 */
function updateGroups(ledger: StoredRun, run: Run, lines: Line[], seededOn: string) {
  const keys = new Set(lines.map(lineKey))
  if (keys.size === ledger.seen.size && keys.isSubsetOf(ledger.seen)) return
  for (const group of ledger.groups.values()) {
    const members = group.members.filter((line) => keys.has(lineKey(line)))
    if (members.length === group.members.length) continue
    if (hasBothSides(members)) Object.assign(group, { members, confirmed: false, version: group.version + 1 })
    else ledger.groups.delete(group.id)
  }

  const taken = groupsByLine(ledger.groups.values())
  const [reviewedUntil, checksUntil] = [addDays(seededOn, -UNREVIEWED_DAYS), addDays(seededOn, -OPEN_CHECK_DAYS)]
  const isOpenCheck = ({ source, date }: Line) => source?.kind === 'check' && date > checksUntil
  const isSeed = ledger.revision === 0
  const isLeftOut = ({ date }: Line) => isSeed && run.start === 'behind' && date > addDays(seededOn, -UNCOMPARED_DAYS)
  const free = lines.filter(
    (line) => line.source && !isOpenCheck(line) && !isLeftOut(line) && !taken.has(lineKey(line)),
  )
  for (const members of Map.groupBy(free, ({ source }) => source).values()) {
    if (!hasBothSides(members) || members.every((line) => ledger.seen.has(lineKey(line)))) continue
    const confirmed =
      isSeed && !differenceBetweenSides(run, members) && members.every(({ date }) => date <= reviewedUntil)
    const title = members.find(({ side }) => side === 'banco')?.text.slice(0, 80) ?? ''
    addGroup(ledger, { title, manual: false, author: AUTOMATIC_AUTHOR, confirmed, members })
  }
  if (isSeed && run.start === 'certified') groupRemainingLines(ledger, lines)
  ledger.seen = keys
  ledger.revision += 1
}

function carriedLines(company: Company, { carried }: CloseRecord): Line[] {
  const sourceRuns = new Map([...carried.values()].map(({ run }) => [run.entry.id, run]))
  return [...sourceRuns.values()].flatMap((run) => linesOf(company, run).filter((line) => carried.has(lineKey(line))))
}

/** Returns a run's confirmed groups in the form in which other runs show them. */
const confirmedGroupsOf = ({ run, groups }: StoredRun): Group[] =>
  [...groups.values()]
    .filter(({ confirmed }) => confirmed)
    .map((group) => ({ ...group, id: `${run.entry.id}-${group.id}`, title: `En el período ${run.entry.nombre}` }))

/** Returns a run in its current state, for one request. */
export function openRun(scope: Scope, run: Run) {
  const { demo, session } = scope
  const company = companyOf(session.organization, demo)
  const storedRuns = storedRunsOf(session.organization, demo)
  const current = linesOf(company, run)
  const ledger: StoredRun = storedRuns.get(run.entry.id) ?? {
    run,
    revision: 0,
    lastNumber: 0,
    groups: new Map(),
    history: [],
    seen: new Set(),
    rulesApproved: run.start === 'approved' || run.start === 'certified',
    close: createCloseRecord(run, administratorName(session.organization)),
    own: current,
    elsewhere: [],
  }
  storedRuns.set(run.entry.id, ledger)
  // A line that was carried over is in several runs, but is matched in only one.
  const sharesLines = (other: StoredRun) =>
    other !== ledger && (other.close.carried.size > 0 || ledger.close.carried.size > 0)
  // A certified run keeps the signed amounts until it is reopened.
  if (!isCertified(ledger.close)) {
    ledger.own = current
    ledger.elsewhere = [...storedRuns.values()].filter(sharesLines).flatMap(confirmedGroupsOf)
  }
  const { own } = ledger
  const changedSince = new Set(current.map(lineKey)).symmetricDifference(new Set(own.map(lineKey))).size
  const elsewhere = groupsByLine(ledger.elsewhere)
  const isElsewhere = (line: Line) => elsewhere.has(lineKey(line))
  const here = [...own, ...carriedLines(company, ledger.close)].filter((line) => !isElsewhere(line)).sort(compareByDate)
  updateGroups(ledger, run, here, company.seededOn)

  // Also show the lines that another run has matched, as groups, so that the totals of this run still add up.
  const matchedElsewhere = Map.groupBy(own.filter(isElsewhere), (line) => elsewhere.get(lineKey(line)))
  const sharedGroups = [...matchedElsewhere].flatMap(([group, members]) => (group ? { ...group, members } : []))
  const groups = [...ledger.groups.values(), ...sharedGroups]
  const lines = [...here, ...own.filter(isElsewhere)].sort(compareByDate)
  const groupByLine = groupsByLine(groups)
  const groupOf = (line: Line) => groupByLine.get(lineKey(line))
  function stateOfLine(line: Line): ReconciliationMovement['estado'] {
    const group = groupOf(line)
    if (!group) return 'pendiente'
    return group.confirmed ? 'confirmado' : 'propuesto'
  }
  const mayDecide = !isCertified(ledger.close) && hasPermission(session.user.access, 'editar_datos')
  return { scope, company, run, ledger, own, changedSince, lines, groups, groupOf, stateOfLine, mayDecide }
}

export type OpenRun = ReturnType<typeof openRun>
