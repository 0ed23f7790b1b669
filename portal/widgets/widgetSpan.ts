import type { WidgetPresentation } from '#core/api/widgetRecords.ts'

/** Returns how many of a section's twelve columns a widget takes. */
export const widgetSpan = (ancho: number, distribucion?: WidgetPresentation['distribucion']) =>
  distribucion?.columnas ?? ancho * 4
