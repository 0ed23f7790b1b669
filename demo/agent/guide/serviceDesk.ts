import type { GuideArea } from '../guideAreas.ts'

export default {
  index: 47,
  id: 'mesa-de-ayuda',
  titulo: 'Planes, soporte y retención',
  resumen: 'Abonos, tickets con su plazo y clientes que pueden irse.',
  icono: 'bell',
  ruta: '/servicios-crm',
  ruta_label: 'Abrir Mesa de ayuda',
  words: /tickets?\b|soporte|mesa de ayuda|\babonos?\b|reclamos? de clientes/,
  items: [['Riesgo de baja', 'A quiénes conviene llamar hoy.', '¿Qué abonos están en riesgo de baja?']],
} satisfies GuideArea
