import { householdMonth } from '../areas/household/views.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['finanzas_personales'],
  /** Returns the user's own current month, and ignores the section's filters. */
  data: ({ demo, session, filters: { moneda } }) => ({
    finanzas_personales: householdMonth(demo, session.user, { moneda }),
  }),
} satisfies WidgetFile
