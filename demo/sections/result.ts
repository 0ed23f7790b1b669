import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 540,
  section: {
    id: 'resultado',
    titulo: 'Resultado',
    icono: 'linea',
    resumen:
      'Cuánto entró, cuánto costó cobrarlo y cuánto quedó, antes de sueldos. Pesos y dólares van aparte; los libros los suman.',
    // With this `origen`, the filter bar lists the stores.
    widgets: [widgetDraft(12, 'rentabilidad', 'Resultado', { origen: 'facturacion', periodo: 'mes_anterior' })],
  },
  template: { id: 'brivok.resultado', categoria: 'Finanzas' },
} satisfies SectionFile
