import { taxesWorkspace } from '../areas/taxes/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['impuestos'],
  needs: 'ver_impuestos',
  /** The workspace as it starts: a section's card is none of its own controls. */
  data: ({ demo, session, filters }) => ({
    impuestos: taxesWorkspace(scopeOf(demo, session, { ...filters, tarjeta: undefined })),
  }),
} satisfies WidgetFile
