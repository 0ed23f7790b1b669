import { monthEndStatusOf } from '../areas/monthEnd/summary.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cierre'],
  needs: 'ver_facturacion',
  // Ignore the section's filters, like the list of decisions in the same widget.
  data: ({ demo, session }) => ({ resumen_cierre: monthEndStatusOf(scopeOf(demo, session)).summary }),
} satisfies WidgetFile
