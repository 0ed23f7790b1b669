/*
 * Lists the latest rates for the session's organization, keeping the lookup's values and dropping
 * its keys.
 */
import { latestRatesOf } from '../areas/exchangeRates.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['cotizaciones'],
  ofNoCompany: true,
  data: ({ demo, session }) => ({ cotizaciones: { ultimas: [...latestRatesOf(session.organization, demo).values()] } }),
} satisfies WidgetFile
