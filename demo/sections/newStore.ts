import type { SectionFile } from '../board/sections.ts'

export default {
  index: 900,
  section: {
    id: 'nueva-sucursal',
    titulo: 'Nueva sucursal',
    icono: 'estrella',
    resumen: 'Lo que vamos a seguir cuando abra.',
    widgets: [],
  },
} satisfies SectionFile
