import { widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'conciliacion-liquidaciones',
    titulo: 'Conciliación de liquidaciones',
    icono: 'tarjeta',
    resumen: 'Lo que liquidaron las tarjetas contra lo que acreditó el banco.',
    widgets: [widget(12, 'conciliacion_liquidaciones', 'Liquidaciones contra acreditaciones')],
  },
  template: { id: 'brivok.conciliacion-liquidaciones', categoria: 'Finanzas' },
} satisfies SectionFile
