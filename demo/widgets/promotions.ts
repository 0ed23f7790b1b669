import { promotionsWorkspace } from '../areas/promotions/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['promociones'],
  needs: 'ver_facturacion',
  /** Returns the workspace's initial data for the section's card and plan. Ignores the section's search. */
  data: (scope) => ({ promociones: promotionsWorkspace({ ...scope, filters: { cuotas: scope.filters.cuotas } }) }),
} satisfies WidgetFile
