import { billsWorkspace } from '../areas/bills/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['facturas'],
  needs: 'ver_facturacion',
  /** The workspace as it starts: of a section's own choices it takes the month, and not the search. */
  data: ({ filters: { mes, limite, moneda }, ...scope }) => ({
    facturas: billsWorkspace({ ...scope, filters: { mes, limite, moneda } }),
  }),
} satisfies WidgetFile
