import { checksWorkspace } from '../areas/checks/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cheques'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  /** Returns the workspace's initial data. Uses only the filters that the workspace also sends in its own requests. */
  data({ demo, session, filters: { periodo, desde, hasta, plataforma, sociedad, mes, limite } }) {
    const filters = { periodo, desde, hasta, plataforma, sociedad, mes, limite }
    return { cheques: checksWorkspace(scopeOf(demo, session, filters, 'todo')) }
  },
} satisfies WidgetFile
