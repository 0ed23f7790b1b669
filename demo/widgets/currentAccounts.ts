import { currentAccountsWorkspace } from '../areas/currentAccounts/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cuentas_corrientes'],
  needs: 'ver_facturacion',
  /**
   * Balances have no period, and the workspace ignores the section's filters. An export asks for each side separately.
   */
  data: ({ demo, session, filters: { limite, tipo, moneda } }) => ({
    cuentas_corrientes: currentAccountsWorkspace(scopeOf(demo, session, { limite, tipo, moneda })),
  }),
} satisfies WidgetFile
