import type { GuideArea } from '../guideAreas.ts'

export default {
  place: 50,
  id: 'informes',
  titulo: 'Impuestos e informes',
  resumen: 'El IVA del mes, y archivos de Excel o PDF para compartir.',
  icono: 'chart',
  items: [
    ['IVA', 'Débito, crédito y retenciones del mes.', '¿Cómo viene el IVA de este mes?'],
    ['Planillas', 'Un Excel con el detalle de las ventas.', 'Armame una planilla con las ventas del mes pasado.'],
    ['Tableros a medida', 'Diseño una sección mientras la mirás crecer.', 'Diseñá un tablero de ventas.'],
    [
      'Canvas',
      'Una sección para una sola pregunta, que podés guardar o tirar.',
      'Armá un canvas para comparar las sucursales.',
    ],
    ['Cierre del mes', 'Te propongo un plan y lo recorremos juntos.', 'Ayudame con el cierre del mes'],
  ],
} satisfies GuideArea
