import { CARD_SALES, INVOICED, widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'reunion',
    titulo: 'Reunión de los lunes',
    icono: 'resumen',
    resumen: 'La semana de cada sucursal, para mirar entre todos.',
    filtros: ['periodo', 'comercio'],
    widgets: [
      widget(6, 'kpi', 'Ventas de la semana', { ...CARD_SALES, periodo: '7d' }),
      widget(6, 'kpi', 'Facturado en la semana', { ...INVOICED, periodo: '7d' }),
      widget(8, 'comparativo', 'Contra la semana anterior', { ...CARD_SALES, periodo: '7d', agrupar: 'comercio' }),
      widget(4, 'hallazgos', 'Para conversar'),
    ],
  },
  template: { id: 'empresa.reunion', categoria: '', origen: 'empresa' },
} satisfies SectionFile
