import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { accountBalances } from '../areas/treasury/accounts.ts'
import { payoutCalendar, payoutDetail, payoutStatus } from '../areas/treasury/payouts.ts'
import { requestedProjection } from '../areas/treasury/projection.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { rejectRequest } from '../demo.ts'
import { type Scope, scopeOf } from '../routes/scopeOf.ts'

const VIEWS: Record<string, (scope: Scope, source: WidgetSource) => object> = {
  calendario: payoutCalendar,
  cobros_estado: (scope) => ({ cobros_estado: payoutStatus(scope) }),
  cuentas: accountBalances,
  // Use only the filter that the projection's own route accepts, so that the amounts do not change when the user
  // selects another horizon.
  flujo_caja: ({ demo, session, filters: { plataforma } }, source) =>
    requestedProjection(scopeOf(demo, session, { plataforma }), source),
}

export default {
  kinds: Object.keys(VIEWS),
  needs: 'ver_conciliacion',
  data: (scope, { tipo, fuente = {} }) => VIEWS[tipo]?.(scope, fuente) ?? {},
  detail: (scope, { tipo }, ref) =>
    tipo === 'calendario' ? payoutDetail(scope, ref) : rejectRequest(404, 'Este widget no tiene detalle.'),
} satisfies WidgetFile
