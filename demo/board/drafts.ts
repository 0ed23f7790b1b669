// Short functions with which the files in `sections/` and the agent define widgets.
import { searchWords } from '#base/text.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import type { WidgetDraft } from './sections.ts'

export const CARD_SALES = { entidad: 'ventas', metrica: 'bruto' }
export const SETTLEMENTS = { entidad: 'liquidaciones', metrica: 'neto' }
export const DEDUCTIONS = { origen: 'impuestos', alcance: 'todo' }
export const INVOICES = { origen: 'facturacion', metrica: 'bruto' }
export const BILLS = { entidad: 'facturas', metrica: 'bruto' }

/** Returns a widget that is `columnas` of the twelve columns wide. Its id comes from its title. */
export function widgetDraft(columnas: number, tipo: string, titulo: string, fuente: WidgetSource = {}): WidgetDraft {
  const id = searchWords(titulo).replaceAll(' ', '-')
  const ancho = columnas > 8 ? 3 : columnas > 4 ? 2 : 1
  return {
    id,
    titulo,
    tipo,
    ancho,
    fuente: columnas === ancho * 4 ? fuente : { ...fuente, distribucion: { columnas } },
  }
}

/** Puts the widgets into a tab of their section. */
export const putInTab = (pestana: string, widgets: WidgetDraft[]) => widgets.map((each) => ({ ...each, pestana }))

/** Puts the widgets under a common title. */
export const putInGroup = (grupo: string, widgets: WidgetDraft[], grupo_panel?: true) =>
  widgets.map((each) => ({ ...each, fuente: { ...each.fuente, grupo, grupo_panel } }))

/** Puts the widgets into one card with a common title. */
export const putInPanel = (title: string, widgets: WidgetDraft[]) => putInGroup(title, widgets, true)
