import { putInTab, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

/** Setting an `origen` hides the section's search field, which these widgets would ignore. */
const SOURCE = { origen: 'inversiones', periodo: '90d' }
const VIEWS = ['Resumen', 'Cartera', 'Rendimiento', 'Cobros', 'Movimientos']

export default {
  index: 360,
  section: {
    id: 'inversiones',
    titulo: 'Inversiones',
    icono: 'inversiones',
    resumen: 'Los fondos y plazos fijos que informan los bancos, y lo que hay en las cuentas de inversión.',
    filtros: ['periodo', 'cuenta_inversiones', 'moneda_inversiones'],
    widgets: [
      ...putInTab('Bancos', [widgetDraft(12, 'cartera_inversiones', 'Fondos y plazos fijos', SOURCE)]),
      ...VIEWS.flatMap((view) =>
        putInTab(view, [widgetDraft(12, 'inversiones', view, { ...SOURCE, vista_inversiones: view.toLowerCase() })]),
      ),
    ],
  },
  template: { id: 'brivok.inversiones', categoria: 'Finanzas' },
} satisfies SectionFile
