import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 400,
  section: {
    id: 'conciliacion-bancaria',
    titulo: 'Conciliación bancaria',
    icono: 'conciliacion',
    resumen: 'Lo que dice el banco contra lo que dicen los libros.',
    widgets: [widgetDraft(12, 'conciliacion_bancaria', 'Extracto contra libros')],
  },
} satisfies SectionFile
