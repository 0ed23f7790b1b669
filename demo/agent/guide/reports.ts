/*
 * Describes the guide's area for taxes, files to share, charts and custom screens.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * Some requests name a template or a section literally, such as "Gastos fijos" and "Ventas y
 * cobros". If one of these gets another name, its request must change too. The area has no `words`
 * pattern and no route, since its items do not share one screen.
 */
export default {
  index: 50,
  id: 'informes',
  titulo: 'Impuestos e informes',
  resumen: 'El IVA del mes, y archivos de Excel o PDF para compartir.',
  icono: 'chart',
  items: [
    ['IVA', 'Cuánto tenés a pagar o a favor este mes.', '¿Cómo viene el IVA de este mes?'],
    ['Planillas', 'Un Excel con el detalle de las ventas.', 'Armame una planilla con las ventas del mes pasado.'],
    ['Documentos en PDF', 'Listos para imprimir o mandar.', 'Quiero un PDF con las facturas por cobrar.'],
    ['Gráficos', 'Los dibujo acá mismo, con tus datos.', 'Graficá las ventas por mes contra el año pasado.'],
    [
      'Widgets',
      'Sumo un gráfico a la sección que elijas.',
      'Agregá un widget de ventas por sucursal a Ventas y cobros.',
    ],
    ['Plantillas', 'Una sección ya armada, con tus datos.', 'Instalá la plantilla Gastos fijos.'],
    ['Tableros a medida', 'Armo una sección y ves cómo va quedando.', 'Diseñá un tablero de ventas.'],
    [
      'Canvas',
      'Una pantalla para una sola pregunta. Si te sirve, la dejás en el menú.',
      'Armá un canvas para comparar las sucursales.',
    ],
    ['Cierre del mes', 'Te propongo un plan y lo recorremos juntos.', 'Ayudame con el cierre del mes'],
  ],
} satisfies GuideArea
