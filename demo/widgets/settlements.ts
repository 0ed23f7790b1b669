import { settlementsWorkspace } from '../areas/settlements/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['liquidaciones'],
  needs: 'ver_facturacion',
  /** The workspace as it starts: a section's card is none of its own controls. */
  data({ demo, session, filters: { tarjeta: _card, ...filters } }) {
    return { liquidaciones: settlementsWorkspace(scopeOf(demo, session, filters)) }
  },
} satisfies WidgetFile
