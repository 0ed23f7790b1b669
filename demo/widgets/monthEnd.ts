import { monthEndOf } from '../areas/monthEnd/summary.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cierre'],
  needs: 'ver_facturacion',
  // Ignore the section's filters, as the inbox next to this widget does.
  data: ({ demo, session }) => ({ resumen_cierre: monthEndOf(scopeOf(demo, session)).summary }),
} satisfies WidgetFile
