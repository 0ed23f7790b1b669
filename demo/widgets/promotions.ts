import { promotionsWorkspace } from '../areas/promotions/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['promociones'],
  needs: 'ver_facturacion',
  /** Returns the workspace as it opens, with the section's card and plan but without its search. */
  data: (scope) => ({ promociones: promotionsWorkspace({ ...scope, filters: { cuotas: scope.filters.cuotas } }) }),
} satisfies WidgetFile
