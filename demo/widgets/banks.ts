import { bankReport } from '../areas/banks/report.ts'
import { bankScope } from '../areas/banks/statement.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['banco'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  // Use only the filters that the page also sends to its own route. Otherwise its amounts would change after loading.
  data: ({ demo, session, filters: { periodo, desde, hasta, sociedad, plataforma, limite } }) => ({
    banco: bankReport(bankScope(demo, session, { periodo, desde, hasta, sociedad, banco: plataforma, limite })),
  }),
} satisfies WidgetFile
