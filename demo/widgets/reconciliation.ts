/*
 * Flattens the pending lines of several reconciliation runs into one table. The widget's kind
 * selects the runs, and each is opened to find its own lines that belong to no group.
 */
import { openRun } from '../areas/reconciliation/openRun.ts'
import { runsOf, typeOfRun } from '../areas/reconciliation/runs.ts'
import { sourceName } from '../areas/reconciliation/worktable.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { centsToUnits } from '../routes/units.ts'

/**
 * The keys are also the field names of the rows, and their order is the order of the columns.
 */
const TITLES = { cuenta: 'Comparación', origen: 'Origen', fecha: 'Fecha', concepto: 'Pendiente', importe: 'Importe' }

export default {
  kinds: ['conciliacion_bancaria', 'conciliacion_ventas', 'conciliacion_liquidaciones'],
  needs: 'ver_conciliacion',
  // True for the bank and settlement kinds, and false for sales.
  ofWholeCompany: ({ tipo }) => tipo !== 'conciliacion_ventas',
  /** Returns everything that is pending, for an export or a shared copy. On screen, the widget fetches its own data. */
  data(scope, { tipo }) {
    // `conciliacion_liquidaciones` also takes the 'banco' runs, because only sales have a type of
    // their own here.
    const runs = runsOf(scope).filter((run) => typeOfRun(run) === (tipo === 'conciliacion_ventas' ? 'ventas' : 'banco'))
    const filas = runs.flatMap((run) => {
      const open = openRun(scope, run)
      return open.own
        .filter((line) => !open.groupOf(line))
        .map((line) => ({
          cuenta: run.entry.nombre_asociacion,
          origen: sourceName(open, line),
          fecha: line.date,
          concepto: line.text,
          importe: centsToUnits(line.cents),
        }))
    })
    return { columnas: Object.entries(TITLES).map(([clave, titulo]) => ({ clave, titulo })), filas }
  },
} satisfies WidgetFile
