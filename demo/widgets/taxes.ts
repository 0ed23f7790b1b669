import { taxesWorkspace } from '../areas/taxes/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['impuestos'],
  needs: 'ver_impuestos',
  /** Returns the workspace's initial data. Ignores the section's filter by card. */
  data: ({ demo, session, filters }) => ({
    impuestos: taxesWorkspace(scopeOf(demo, session, { ...filters, tarjeta: undefined })),
  }),
} satisfies WidgetFile
