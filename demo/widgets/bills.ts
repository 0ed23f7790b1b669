import { billsWorkspace } from '../areas/bills/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['facturas'],
  needs: 'ver_facturacion',
  /** Returns the workspace's initial data for the section's month. Ignores the section's search. */
  data: ({ filters: { mes, limite, moneda }, ...scope }) => ({
    facturas: billsWorkspace({ ...scope, filters: { mes, limite, moneda } }),
  }),
} satisfies WidgetFile
