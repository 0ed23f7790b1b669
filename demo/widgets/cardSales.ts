import { salesWorkspace } from '../areas/cardSales/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['ventas'],
  needs: 'ver_facturacion',
  /** The workspace as it starts: a section's card or plan is none of its own controls. */
  data({ demo, session, filters: { tarjeta: _card, cuotas: _plan, ...filters } }) {
    return { ventas: salesWorkspace(scopeOf(demo, session, filters)) }
  },
} satisfies WidgetFile
