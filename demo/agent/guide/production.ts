/*
 * Describes the guide's area for production and projects.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * "Proyecto" must be a whole word, so "proyeccion", as in a cash projection, does not match.
 */
export default {
  index: 45,
  id: 'produccion',
  titulo: 'Producción y proyectos',
  resumen: 'Recetas, órdenes de producción y el margen de cada proyecto.',
  icono: 'chart',
  ruta: '/produccion',
  ruta_label: 'Abrir Producción',
  words: /produccion|producir|recetas?\b|\bproyectos?\b/,
  items: [['Antes de producir', 'Te digo qué mercadería está por faltar.', '¿Qué productos tienen poco stock?']],
} satisfies GuideArea
