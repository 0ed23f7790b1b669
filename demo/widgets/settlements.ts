import { settlementsWorkspace } from '../areas/settlements/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['liquidaciones'],
  needs: 'ver_facturacion',
  /** Returns the workspace's initial data. Ignores the section's filter by card. */
  data({ demo, session, filters: { tarjeta: _card, ...filters } }) {
    return { liquidaciones: settlementsWorkspace(scopeOf(demo, session, filters)) }
  },
} satisfies WidgetFile
