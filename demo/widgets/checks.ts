import { checksWorkspace } from '../areas/checks/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cheques'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  /** The workspace as it starts: of a section's filters only those that it sends itself. */
  data({ demo, session, filters: { periodo, desde, hasta, plataforma, sociedad, mes, limite } }) {
    const filters = { periodo, desde, hasta, plataforma, sociedad, mes, limite }
    return { cheques: checksWorkspace(scopeOf(demo, session, filters, 'todo')) }
  },
} satisfies WidgetFile
