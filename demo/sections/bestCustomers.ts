import { INVOICES, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'clientes',
    titulo: 'Mejores clientes',
    icono: 'clientes',
    resumen: 'A quiénes les facturamos más en el año.',
    widgets: [
      widgetDraft(6, 'barras', 'Clientes en pesos', { ...INVOICES, periodo: 'anio_actual', agrupar: 'cliente' }),
      widgetDraft(6, 'barras', 'Clientes en dólares', {
        ...INVOICES,
        periodo: 'anio_actual',
        agrupar: 'cliente',
        moneda: 'USD',
      }),
    ],
  },
  template: { id: 'empresa.clientes', categoria: 'Comercial', origen: 'empresa' },
} satisfies SectionFile
