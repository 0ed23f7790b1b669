import { DEDUCTIONS, putInTab, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 500,
  section: {
    id: 'impuestos',
    titulo: 'Impuestos',
    icono: 'impuestos',
    resumen: 'IVA, retenciones y percepciones de cada mes.',
    widgets: [
      ...putInTab('Descuentos', [widgetDraft(12, 'impuestos', 'Descuentos del período')]),
      ...putInTab('Impuestos de las tarjetas', [
        widgetDraft(4, 'kpi', 'IVA y percepciones', { ...DEDUCTIONS, familia: 'iva' }),
        widgetDraft(4, 'kpi', 'Ingresos Brutos', { ...DEDUCTIONS, familia: 'iibb' }),
        widgetDraft(4, 'kpi', 'Ganancias', { ...DEDUCTIONS, familia: 'ganancias' }),
        widgetDraft(12, 'apilado', 'Impuestos por mes', {
          origen: 'impuestos',
          periodo: 'anio_actual',
          dividir: 'familia',
        }),
        widgetDraft(12, 'desglose', 'Impuestos por concepto', { origen: 'impuestos', agrupar: 'concepto' }),
        widgetDraft(12, 'tabla', 'Retenciones y percepciones', { origen: 'impuestos' }),
      ]),
    ],
  },
  template: { id: 'brivok.impuestos', categoria: 'Contabilidad' },
} satisfies SectionFile
