/*
 * Turns the decisions of a scope into the state of its month-end close. Resolved decisions drop
 * out first, and the rest is derived from that one open list: the counts by severity, the
 * percentage, and the findings and worst level of each area. The decisions and the open list are
 * returned beside the summary.
 */
import type { CloseArea, CloseFinding, CloseSummary, ClosingDecision } from '#core/api/closeRecords.ts'
import { pluralize } from '../../agent/recordsForQuestion.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { decisionsOf, visibleAreas } from './decisions.ts'

/** How many percentage points of progress each open exception costs. */
const COST = { block: 7, warning: 2 }

/** Escapes Markdown in a name that a user typed. */
const escapeMarkdown = (text = '') => text.replace(/[\\`*_[\]<>~|#@]/g, '\\$&')

/**
 * The amount arrives in cents and is converted here, so callers must not convert it again.
 */
export const toFinding = ({ severidad, titulo, detalle, importeCentavos, ruta }: ClosingDecision): CloseFinding => ({
  tono: severidad,
  texto: `**${titulo}.** ${escapeMarkdown(detalle)}`,
  importe: centsToUnits(importeCentavos),
  ruta,
})

const countBySeverity = (open: ClosingDecision[], severity: string) =>
  open.filter((exception) => exception.severidad === severity).length

/**
 * Checks the gravest level first; open items that are only 'info' still give 'ok'.
 */
export const worstLevel = (open: ClosingDecision[]) =>
  countBySeverity(open, 'alerta') ? 'alerta' : countBySeverity(open, 'atencion') ? 'atencion' : 'ok'

/**
 * Returns the exceptions of the month-end close, and its progress by area. Postponed exceptions still count as open.
 */
export function monthEndStatusOf(scope: Scope) {
  const decisions = decisionsOf(scope)
  const open = decisions.filter(({ estado }) => estado !== 'resuelta')
  const [alertas, atenciones] = [countBySeverity(open, 'alerta'), countBySeverity(open, 'atencion')]
  const areas = visibleAreas(scope).map(({ id, title, path }): CloseArea => {
    const own = open.filter(({ area }) => area === id)
    const resumen = own.length ? pluralize(own.length, 'tema abierto', 'temas abiertos') : 'Nada pendiente'
    return { id, titulo: title, resumen, estado: worstLevel(own), ruta: path, items: own.map(toFinding) }
  })
  // Two alertas and three atenciones give 100 - 14 - 6 = 80; fifteen alertas would give -5, which
  // is raised to 0. Items of severity 'info' neither cost points nor stop the close.
  const summary = {
    listo_para_cerrar: !alertas && !atenciones,
    porcentaje_cierre: Math.max(0, 100 - alertas * COST.block - atenciones * COST.warning),
    alertas,
    atenciones,
    informativos: countBySeverity(open, 'info'),
    areas,
  } satisfies CloseSummary
  return { decisions, open, summary }
}
