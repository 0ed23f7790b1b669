/*
 * Turns lines of an open run into one table and formats it twice, with semicolons and with tabs.
 * The lines come either from a selection in the filters or from the worktable's matching ones, and
 * the group and state of each line are read from the run.
 */
import { asRecord, parseJson } from '#base/values.ts'
import type { WorkspaceExport } from '#core/api/bankAccountingRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { centsToUnits } from '../../routes/units.ts'
import { findLines } from './decisions.ts'
import type { OpenRun } from './openRun.ts'
import { sourceName, worktableOf } from './worktable.ts'

const HEADINGS = [
  'Origen',
  'Fecha',
  'Descripción',
  'Comprobante',
  'Asiento',
  'Crédito',
  'Débito',
  'Estado',
  'Conciliación',
]
const STATES = { pendiente: 'Pendiente', propuesto: 'Por revisar', confirmado: 'Conciliado' }

/**
 * Exports the selected lines, even those that the filters hide. Without a selection, exports all lines that pass the
 * filters. Returns no file if there are no lines.
 */
export function exportView(open: OpenRun): { exportacion?: WorkspaceExport } {
  const { session, filters } = open.scope
  requirePermission(session, 'exportar')
  // The selection is JSON with the ids in `a` and `b`, and findLines fails if one no longer
  // exists.
  const lines = filters.seleccion
    ? findLines(open.lines, asRecord(parseJson(filters.seleccion)))
    : worktableOf(open).matching
  if (!lines.length) return {}
  // The cells follow the order of HEADINGS. The sign picks the column: -12550 cents goes under
  // 'Débito' as a positive amount, and zero leaves both cells empty.
  const rows = lines.map((line) => [
    sourceName(open, line),
    formatDate(line.date),
    line.text,
    line.reference,
    line.entry,
    line.cents > 0 ? centsToUnits(line.cents) : null,
    line.cents < 0 ? centsToUnits(-line.cents) : null,
    STATES[open.stateOfLine(line)],
    open.groupOf(line)?.number,
  ])
  const table = [HEADINGS, ...rows]
  return {
    exportacion: {
      csv: formatCsv(table, 'semicolon'),
      tsv: formatCsv(table, 'tabs'),
      nombre: `conciliacion-${open.run.entry.id}.csv`,
    },
  }
}
