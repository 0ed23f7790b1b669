/*
 * Passes the whole scope, filters included, to the workspace and wraps its result for the widget.
 */
import { collectionsWorkspace } from '../areas/collections/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['cobros'],
  needs: 'ver_facturacion',
  data: (scope) => ({ cobros: collectionsWorkspace(scope) }),
} satisfies WidgetFile
