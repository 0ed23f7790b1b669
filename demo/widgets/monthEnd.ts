import { closeOf } from '../areas/monthEnd/summary.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cierre'],
  needs: 'ver_facturacion',
  // Without the section's filters, which the inbox beside it does not send either.
  data: ({ demo, session }) => ({ resumen_cierre: closeOf(scopeOf(demo, session)).summary }),
} satisfies WidgetFile
