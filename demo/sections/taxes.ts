import type { SectionFile } from '../board/sections.ts'

export default {
  place: 300,
  section: {
    id: 'impuestos',
    titulo: 'Impuestos',
    icono: 'impuestos',
    resumen: 'IVA, retenciones y percepciones de cada mes.',
    widgets: [],
  },
  template: { id: 'brivok.impuestos', categoria: 'Contabilidad' },
} satisfies SectionFile
