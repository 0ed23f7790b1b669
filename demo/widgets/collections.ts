import { collectionsWorkspace } from '../areas/collections/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cobros'],
  needs: 'ver_facturacion',
  /** The workspace starts with its own search box empty, whatever the section searches. */
  data: ({ demo, session, filters }) => ({
    cobros: collectionsWorkspace(scopeOf(demo, session, { ...filters, buscar: undefined })),
  }),
} satisfies WidgetFile
