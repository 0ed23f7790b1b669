/*
 * Returns only what the widget's source holds, without reading the scope.
 */
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['reloj'],
  ofNoCompany: true,
  data: (_, { fuente }) => ({ reloj: { zonas: fuente?.zonas, objetivo: fuente?.objetivo } }),
} satisfies WidgetFile
