import type { SectionFile } from '../board/sections.ts'

export default {
  place: 100,
  section: {
    id: 'ventas',
    titulo: 'Ventas y cobros',
    icono: 'linea',
    resumen: 'Lo que vendimos, lo que ya entró y lo que falta cobrar.',
    widgets: [],
  },
  template: { id: 'brivok.ventas', categoria: 'Ventas' },
} satisfies SectionFile
