import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'promociones',
    titulo: 'Promociones y cuotas',
    icono: 'tarjeta',
    resumen: 'Lo que costó de verdad cada plan y cada campaña, y qué ventas se cobraron de más.',
    widgets: [widgetDraft(12, 'promociones', 'Promociones y cuotas')],
  },
  template: { id: 'brivok.promociones', categoria: 'Ventas' },
} satisfies SectionFile
