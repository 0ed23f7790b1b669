import { bankInvestments } from '../areas/investments/bankViews.ts'
import { portfolio } from '../areas/investments/portfolioViews.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { requireAllStores } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default {
  kinds: ['cartera_inversiones', 'inversiones'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  /**
   * Returns the initial data of the workspace of bank investments, or the whole portfolio, which the widget filters
   * itself.
   */
  data({ demo, session, filters: { periodo, desde, hasta, plataforma, sociedad, moneda } }, { tipo }) {
    requireAllStores(session, 'Las inversiones')
    const scope = scopeOf(demo, session, { periodo, desde, hasta, plataforma, sociedad, moneda })
    return { [tipo]: tipo === 'inversiones' ? portfolio(scope) : bankInvestments(scope) }
  },
} satisfies WidgetFile
