import { asRecord } from '#base/values.ts'
import { currentAccountsWorkspace } from '../areas/currentAccounts/workspace.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { MOST_ROWS } from '../routes/pageOf.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cuentas_corrientes'],
  needs: 'ver_facturacion',
  /** A balance has no period, and the workspace takes none of a section's filters. */
  data({ demo, session }, { fuente }) {
    const filters = asRecord(fuente).todas_las_filas ? { limite: `${MOST_ROWS}` } : {}
    return { cuentas_corrientes: currentAccountsWorkspace(scopeOf(demo, session, filters)) }
  },
} satisfies WidgetFile
