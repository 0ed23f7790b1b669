import { currentAccountsWorkspace } from '../areas/currentAccounts/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cuentas_corrientes'],
  needs: 'ver_facturacion',
  /**
   * Ignores the section's filters, as the workspace on screen does. An export uses `tipo` to request the accounts of
   * customers and of suppliers separately.
   */
  data: ({ demo, session, filters: { limite, tipo, moneda } }) => ({
    cuentas_corrientes: currentAccountsWorkspace(scopeOf(demo, session, { limite, tipo, moneda })),
  }),
} satisfies WidgetFile
