import { bankReport } from '../areas/banks/report.ts'
import { bankScope } from '../areas/banks/statement.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['banco'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  // Only the filters that the page goes on to send to its own route, or its figures would jump.
  data: ({ demo, session, filters: { periodo, desde, hasta, sociedad, plataforma, limite } }) => ({
    banco: bankReport(bankScope(demo, session, { periodo, desde, hasta, sociedad, banco: plataforma, limite })),
  }),
} satisfies WidgetFile
