// The progress of all runs by month, and the summary of a single run with its rules.
import type {
  BankAccountingViews,
  ExampleMatch,
  ReconciliationRule,
  ReconciliationRun,
  RunFigures,
  Side,
} from '#core/api/bankAccountingRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { sumOf } from '../../company/sums.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { findStatementIssues } from './lines.ts'
import { differenceBetweenSides, type Group, type OpenRun, openRun, sumSideCents } from './openRun.ts'
import { approvalView, rulesOf } from './rules.ts'
import { type Run, reconcilerIdOf, typeOfRun } from './runs.ts'
import { countByState, groupView } from './views.ts'

const MAX_EXAMPLE_LINES = 3

const countLinesBySide = (open: OpenRun) => ({
  banco: countByState(open, 'banco'),
  contabilidad: countByState(open, 'contabilidad'),
})

function countMatches(groups: Group[]) {
  const confirmados = groups.filter(({ confirmed }) => confirmed).length
  return { cruces: groups.length, confirmados, propuestos: groups.length - confirmados }
}

const issuesOfRun = ({ company, run, changedSince }: OpenRun) =>
  findStatementIssues(company, run).concat(
    changedSince
      ? `Movimientos nuevos o anulados desde que se certificó el período: ${changedSince}. Van a contar cuando lo reabras.`
      : [],
  )

/** Shows the latest run of each account. Earlier ones are listed as periods in the run itself. */
export function dashboardView(scope: Scope, runs: Run[]): BankAccountingViews['tablero'] {
  const isLatest = ({ entry: { asociacion, hasta } }: Run) =>
    !runs.some(({ entry }) => entry.asociacion === asociacion && entry.hasta > hasta)
  const tablero = runs.filter(isLatest).map((run) => {
    const open = openRun(scope, run)
    const { id, nombre_asociacion, origen_banco } = run.entry
    // Leave out lines that were carried over from an earlier run, because that run counts them.
    const months = Map.groupBy(open.own, ({ date }) => monthOf(date))
    return {
      corrida: id,
      nombre: nombre_asociacion,
      origen_banco,
      mensual: [...months].map(([mes, lines]) => ({ mes, ...countLinesBySide({ ...open, lines }) })),
      revision: issuesOfRun(open),
    }
  })
  return { tablero }
}

function figuresOfRun(open: OpenRun): RunFigures {
  const { lines, run, groups, groupOf } = open
  const { banco, contabilidad } = countLinesBySide(open)
  const pending = lines.filter((line) => !groupOf(line))
  return {
    ...countMatches(groups),
    movimientos_banco: banco.total,
    movimientos_contabilidad: contabilidad.total,
    pendientes_banco: banco.pendientes,
    pendientes_contabilidad: contabilidad.pendientes,
    banco: centsToUnits(sumSideCents(lines, 'banco')),
    contabilidad: centsToUnits(sumSideCents(lines, 'contabilidad')),
    diferencia: centsToUnits(differenceBetweenSides(run, lines)),
    importe_pendiente_banco: centsToUnits(sumSideCents(pending, 'banco')),
    importe_pendiente_contabilidad: centsToUnits(sumSideCents(pending, 'contabilidad')),
  }
}

function toExampleMatch(open: OpenRun, group: Group): ExampleMatch {
  const { banco, contabilidad, ...match } = groupView(open, group)
  return {
    ...match,
    banco: banco.slice(0, MAX_EXAMPLE_LINES),
    contabilidad: contabilidad.slice(0, MAX_EXAMPLE_LINES),
    cantidad_banco: banco.length,
    cantidad_contabilidad: contabilidad.length,
  }
}

const ruleViews = (open: OpenRun): ReconciliationRule[] =>
  rulesOf(open).map(({ groups, ...rule }) => {
    const covered = (side: Side) => sumOf(groups, ({ members }) => members.filter((line) => line.side === side).length)
    const example = groups.findLast(({ members }) => !differenceBetweenSides(open.run, members))
    return {
      ...rule,
      ...countMatches(groups),
      movimientos_banco: covered('banco'),
      movimientos_contabilidad: covered('contabilidad'),
      ejemplo: example && toExampleMatch(open, example),
    }
  })

export function summaryView(open: OpenRun, runs: Run[]): ReconciliationRun {
  const { run, ledger } = open
  const { entry } = run
  const pagina = open.scope.filters.pagina_historial
  const history = pagina && pageOf(ledger.history.toReversed(), { pagina }, { size: 20 })
  const issues = issuesOfRun(open)
  return {
    corrida: entry.id,
    tipo: typeOfRun(run),
    historial: runs.map((run) => run.entry),
    revision: issues,
    puede_conciliar: open.mayDecide,
    actividad: countLinesBySide(open),
    resumen: figuresOfRun(open),
    automatica: approvalView(open),
    regla: reconcilerIdOf(entry.asociacion),
    explicacion: `Fuentes: ${entry.origen_banco} y ${entry.origen_empresa}.\nPeríodo: ${entry.nombre}.`,
    desglose_reglas: ruleViews(open),
    control_datos: { banco: { problemas: issues } },
    ...(history && {
      historial_decisiones: history.rows,
      historial_pagina: history.page,
      historial_paginas: history.pages,
    }),
  }
}
