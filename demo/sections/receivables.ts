import type { SectionFile } from '../board/sections.ts'

export default {
  place: 200,
  section: {
    id: 'cobranzas',
    titulo: 'Cobranzas',
    icono: 'cobros',
    resumen: 'Quién nos debe, desde cuándo y cuánto.',
    widgets: [],
  },
  template: { id: 'brivok.cobranzas', categoria: 'Finanzas' },
} satisfies SectionFile
