import type {
  GroupsPage,
  ReconciliationGroup,
  ReconciliationMovement,
  Side,
  SideCounts,
  WorkspacePage,
} from '#core/api/bankAccountingRecords.ts'
import { sumOf } from '../../company/sums.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import type { Line } from './lines.ts'
import { differenceBetweenSides, type Group, type OpenRun, sumSideCents } from './openRun.ts'
import { lineSearchTexts, worktableOf } from './worktable.ts'

function movementView({ groupOf, stateOfLine }: OpenRun, line: Line): ReconciliationMovement {
  return {
    id: line.id,
    lado: line.side,
    fecha: line.date,
    concepto: line.text,
    referencia: line.reference,
    asiento: line.entry,
    cuenta: line.account,
    moneda: 'ARS',
    importe: centsToUnits(line.cents),
    importe_centavos: line.cents,
    saldo: line.balanceCents === null ? null : centsToUnits(line.balanceCents),
    grupo: groupOf(line)?.id ?? null,
    estado: stateOfLine(line),
  }
}

export function countByState({ lines, stateOfLine }: OpenRun, side: Side): SideCounts {
  const states = lines.filter((line) => line.side === side).map(stateOfLine)
  const count = (wanted: string) => states.filter((state) => state === wanted).length
  return {
    total: states.length,
    confirmados: count('confirmado'),
    propuestos: count('propuesto'),
    pendientes: count('pendiente'),
  }
}

export function worktableView(open: OpenRun): WorkspacePage {
  const { rows, matching, total, page, pages, offeredValues } = worktableOf(open)
  return {
    workspace: {
      signo_b: open.run.sign,
      revision: `${open.ledger.revision}`,
      pendientes_banco: countByState(open, 'banco').pendientes,
      pendientes_contabilidad: countByState(open, 'contabilidad').pendientes,
      totales: {
        creditos: sumOf(matching, ({ cents }) => Math.max(cents, 0)),
        debitos: sumOf(matching, ({ cents }) => Math.max(-cents, 0)),
      },
      valores: offeredValues(),
    },
    filas: rows.map((line) => movementView(open, line)),
    total,
    pagina: page,
    paginas: pages,
    puede_conciliar: open.mayDecide,
  }
}

export function groupView(open: OpenRun, { members, ...group }: Group): ReconciliationGroup {
  const ofSide = (side: Side) => members.filter((line) => line.side === side).map((line) => movementView(open, line))
  return {
    id: group.id,
    numero: group.number,
    titulo: group.title,
    manual: group.manual,
    usuario: group.author,
    confirmado: group.confirmed,
    importe_banco: centsToUnits(sumSideCents(members, 'banco')),
    importe_contabilidad: centsToUnits(sumSideCents(members, 'contabilidad')),
    diferencia: centsToUnits(differenceBetweenSides(open.run, members)),
    banco: ofSide('banco'),
    contabilidad: ofSide('contabilidad'),
    revision_grupo: `${group.version}`,
  }
}

/** Returns the groups. Those that wait for a review come first, and the newest first within each kind. */
export function groupsView(open: OpenRun): GroupsPage {
  const { filters } = open.scope
  const wanted = open.groups.filter(
    ({ id, confirmed, members }) =>
      (!filters.grupo || id === filters.grupo) &&
      (filters.solo_confirmados !== 'true' || confirmed) &&
      (filters.solo_diferencias !== 'true' || differenceBetweenSides(open.run, members) !== 0),
  )
  const waitingFirst = wanted.reverse().sort((a, b) => Number(a.confirmed) - Number(b.confirmed))
  const search = ({ number, title, members }: Group) => [number, title, ...members.flatMap(lineSearchTexts)]
  const { rows, page, pages } = pageOf(waitingFirst, filters, { search })
  return { grupos: rows.map((group) => groupView(open, group)), pagina: page, paginas: pages }
}
