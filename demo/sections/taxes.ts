import { DEDUCTED, tab, widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 500,
  section: {
    id: 'impuestos',
    titulo: 'Impuestos',
    icono: 'impuestos',
    resumen: 'IVA, retenciones y percepciones de cada mes.',
    widgets: [
      ...tab('Descuentos', [widget(12, 'impuestos', 'Descuentos del período')]),
      ...tab('Impuestos de las tarjetas', [
        widget(4, 'kpi', 'IVA y percepciones', { ...DEDUCTED, familia: 'iva' }),
        widget(4, 'kpi', 'Ingresos Brutos', { ...DEDUCTED, familia: 'iibb' }),
        widget(4, 'kpi', 'Ganancias', { ...DEDUCTED, familia: 'ganancias' }),
        widget(12, 'apilado', 'Impuestos por mes', { origen: 'impuestos', periodo: 'anio_actual', dividir: 'familia' }),
        widget(12, 'desglose', 'Impuestos por concepto', { origen: 'impuestos', agrupar: 'concepto' }),
        widget(12, 'tabla', 'Retenciones y percepciones', { origen: 'impuestos' }),
      ]),
    ],
  },
  template: { id: 'brivok.impuestos', categoria: 'Contabilidad' },
} satisfies SectionFile
