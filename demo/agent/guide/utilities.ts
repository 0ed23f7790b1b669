import type { GuideArea } from '../guideAreas.ts'

export default {
  index: 42,
  id: 'servicios-publicos',
  titulo: 'Luz, gas, agua y teléfono',
  resumen: 'Las facturas de servicios, con lo vencido y lo que está por vencer.',
  icono: 'document',
  ruta: '/servicios',
  needs: 'ver_facturacion',
  ruta_label: 'Abrir Servicios públicos',
  words: /\b(luz|gas|agua|internet|servicios|facturas? de telefono)\b/,
  items: [['Documentos leídos', 'Las facturas que ya me mandaste, y qué les falta.', '¿Qué documentos leíste?']],
} satisfies GuideArea
