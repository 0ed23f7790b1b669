import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'cuotas',
    titulo: 'Costo de las cuotas',
    icono: 'tarjeta',
    resumen: 'Cuánto cuesta vender en cuotas y con promociones, tarjeta por tarjeta.',
    filtros: ['periodo', 'plataforma', 'tarjeta'],
    widgets: [
      widgetDraft(6, 'kpi', 'Costo de cuotas y promociones', { origen: 'promociones' }),
      widgetDraft(6, 'kpi', 'Vendido con promoción', { origen: 'promociones', metrica: 'monto' }),
      widgetDraft(8, 'columnas', 'Costo por mes', { origen: 'promociones', periodo: 'anio_actual' }),
      widgetDraft(4, 'barras', 'Costo por tarjeta', { origen: 'promociones', agrupar: 'tarjeta' }),
    ],
  },
  template: { id: 'comunidad.cuotas', categoria: 'Ventas', origen: 'comunidad' },
} satisfies SectionFile
