/*
 * Serves one of the organization's tables as a form, a board or a list of rows. The source's
 * `objeto` selects the table, and the result always includes its public definition.
 */
import { asList, asText } from '#base/values.ts'
import { findTable } from '../areas/objects/records.ts'
import { ownTablesOf } from '../areas/objects/seed.ts'
import { boardView, publicDefinition, rowsView } from '../areas/objects/views.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['objeto', 'kanban', 'formulario'],
  data({ demo, session, filters: { limite } }, { tipo, fuente = {} }) {
    const ownTables = ownTablesOf(session.organization, demo)
    const table = findTable(ownTables, fuente.objeto)
    const objeto = publicDefinition(table)
    // A form needs only the definition, so it returns before any rows are requested.
    if (tipo === 'formulario') return { objeto }
    if (tipo === 'kanban') {
      const layout = {
        por: asText(fuente.por),
        monto: asText(fuente.monto),
        campos_tarjeta: asList(fuente.campos).map(asText),
      }
      return { objeto, ...boardView(ownTables, table, layout) }
    }
    // Of the section's filters only `limite` is used. The source's own filter is a separate
    // argument.
    const { filas, total, totales } = rowsView(ownTables, table, { limite }, fuente.filtro)
    return { objeto, filas_objeto: filas, total_filas: total, totales }
  },
} satisfies WidgetFile
