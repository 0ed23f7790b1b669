import type { SectionFile } from '../board/sections.ts'

export default {
  place: 400,
  section: {
    id: 'vencimientos',
    titulo: 'Vencimientos',
    icono: 'calendario',
    resumen: 'Los pagos y los cobros que vienen.',
    widgets: [],
  },
  template: { id: 'brivok.vencimientos', categoria: 'Finanzas' },
} satisfies SectionFile
