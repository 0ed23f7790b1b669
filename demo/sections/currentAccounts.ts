import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'cuentas-corrientes',
    titulo: 'Cuentas corrientes',
    icono: 'clientes',
    resumen: 'Lo que debe cada cliente y lo que se le debe a cada proveedor. También se registran cobros y pagos.',
    widgets: [widgetDraft(12, 'cuentas_corrientes', 'Clientes y proveedores')],
  },
  template: { id: 'brivok.cuentas-corrientes', categoria: 'Finanzas' },
} satisfies SectionFile
