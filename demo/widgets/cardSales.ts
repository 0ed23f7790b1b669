import { salesWorkspace } from '../areas/cardSales/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['ventas'],
  needs: 'ver_facturacion',
  /** Returns the workspace's initial data. Ignores the section's filters by card and plan. */
  data({ demo, session, filters: { tarjeta: _card, cuotas: _plan, ...filters } }) {
    return { ventas: salesWorkspace(scopeOf(demo, session, filters)) }
  },
} satisfies WidgetFile
