import { currentAccountsWorkspace } from '../areas/currentAccounts/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cuentas_corrientes'],
  needs: 'ver_facturacion',
  /** A balance has no period, and the workspace takes none of a section's filters. */
  data: ({ demo, session, filters: { limite } }) => ({
    cuentas_corrientes: currentAccountsWorkspace(scopeOf(demo, session, { limite })),
  }),
} satisfies WidgetFile
