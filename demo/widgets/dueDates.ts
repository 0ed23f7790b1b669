import { dueAgenda, dueTimeline } from '../areas/treasury/dueDates.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { findFacts, permissionForWidget } from '../figures/facts.ts'

export default {
  kinds: ['agenda', 'cronograma'],
  needs: permissionForWidget,
  /** Returns the bills, or with `origen: 'facturacion'` the company's own invoices, whatever their date. */
  data(scope, { tipo, fuente }) {
    const facts = findFacts(scope.withPeriod(null), { entidad: 'facturas', ...fuente })
    return tipo === 'agenda' ? dueAgenda(scope, facts) : { cronograma: dueTimeline(scope, facts) }
  },
} satisfies WidgetFile
