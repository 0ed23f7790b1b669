import type { SectionFile } from '../board/sections.ts'

export default {
  index: 320,
  section: {
    id: 'saldos',
    titulo: 'Saldos y movimientos',
    icono: 'barras',
    resumen: 'Cuánto hay en cada cuenta, qué entró y qué salió.',
    widgets: [{ id: 'banco', tipo: 'banco', titulo: 'Bancos', ancho: 3 }],
  },
} satisfies SectionFile
