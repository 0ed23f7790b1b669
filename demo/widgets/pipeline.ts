import { crmWorkspace } from '../areas/pipeline/views.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['crm_pipeline'],
  needs: 'ver_facturacion',
  /** Returns the whole pipeline, and ignores the section's filters. */
  data: ({ demo, session }) => ({ crm_pipeline: crmWorkspace(scopeOf(demo, session)) }),
} satisfies WidgetFile
