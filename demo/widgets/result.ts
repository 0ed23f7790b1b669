import { profitabilityWorkspace } from '../areas/result/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['rentabilidad'],
  needs: 'ver_impuestos',
  /** Uses only the filters that the workspace also sends in its own requests. */
  data({ demo, session, filters: { periodo, desde, hasta, plataforma, comercio, sociedad } }) {
    const scope = scopeOf(demo, session, { periodo, desde, hasta, plataforma, comercio, sociedad })
    return { rentabilidad: profitabilityWorkspace(scope) }
  },
} satisfies WidgetFile
