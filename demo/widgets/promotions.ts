import { promotionsWorkspace } from '../areas/promotions/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['promociones'],
  needs: 'ver_facturacion',
  /** The workspace as it starts: it takes a section's card and plan, but has a search of its own. */
  data: (scope) => ({ promociones: promotionsWorkspace({ ...scope, filters: { cuotas: scope.filters.cuotas } }) }),
} satisfies WidgetFile
