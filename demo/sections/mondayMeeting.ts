import { CARD_SALES, INVOICES, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'reunion',
    titulo: 'Reunión de los lunes',
    icono: 'resumen',
    resumen: 'La semana de cada sucursal, para mirar entre todos.',
    filtros: ['periodo', 'comercio'],
    widgets: [
      widgetDraft(6, 'kpi', 'Ventas de la semana', {
        ...CARD_SALES,
        periodo: '7d',
        ayuda: 'Lo que se cobró con tarjeta, contra lo que nos propusimos.',
        contra: { titulo: 'Meta', valor: 14_000_000 },
        variante: 'destacado',
        presentacion: { comparacion: true, cobertura: true },
      }),
      widgetDraft(6, 'kpi', 'Facturado en la semana', {
        ...INVOICES,
        periodo: '7d',
        agrupar: 'comercio',
        umbral: { peor: 'bajo', atencion: 16_000_000, alerta: 8_000_000 },
      }),
      widgetDraft(12, 'comparativo', 'Contra la semana anterior', {
        ...CARD_SALES,
        periodo: '7d',
        agrupar: 'comercio',
      }),
      widgetDraft(6, 'hallazgos', 'Para conversar'),
      widgetDraft(6, 'nota', 'Orden del día', {
        texto: '1. Cómo le fue a cada sucursal.\n2. Qué clientes hay que llamar.\n3. Qué mercadería falta reponer.',
      }),
      widgetDraft(12, 'linea', 'Las últimas semanas', { ...CARD_SALES, periodo: '90d', agrupar: 'semana' }),
      widgetDraft(12, 'ejecuciones', 'Últimas actualizaciones'),
    ],
  },
  template: { id: 'empresa.reunion', categoria: '', origen: 'empresa' },
} satisfies SectionFile
