import { bankReport } from '../areas/banks/report.ts'
import { createBankScope } from '../areas/banks/statement.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['banco'],
  needs: 'ver_conciliacion',
  ofWholeCompany: true,
  // Use only the filters that the page sends in its own requests, so that its amounts do not change after loading.
  data: ({ demo, session, filters: { periodo, desde, hasta, sociedad, plataforma, limite } }) => ({
    banco: bankReport(createBankScope(demo, session, { periodo, desde, hasta, sociedad, banco: plataforma, limite })),
  }),
} satisfies WidgetFile
