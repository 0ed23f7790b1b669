import { householdMonth } from '../areas/household/views.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['finanzas_personales'],
  /** The running month of whoever looks: it takes none of a section's filters. */
  data: ({ demo, session, filters: { moneda } }) => ({
    finanzas_personales: householdMonth(demo, session.user, { moneda }),
  }),
} satisfies WidgetFile
