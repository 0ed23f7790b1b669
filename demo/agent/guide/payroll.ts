/*
 * Describes the guide's area for salaries and staff.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * The `\b` after "personal" keeps out "personalizar", and "recibos" counts only in the full phrase
 * "recibos de haberes".
 */
export default {
  index: 44,
  id: 'sueldos',
  titulo: 'Sueldos y RRHH',
  resumen: 'Legajos, recibos, licencias y rendiciones de gastos.',
  icono: 'banknotes',
  ruta: '/sueldos',
  ruta_label: 'Abrir Sueldos',
  words: /sueldo|empleado|personal\b|recibos? de haberes|vacaciones|licencias?\b|aguinaldo|legajo/,
  items: [
    [
      'Fondos para los sueldos',
      'Te digo si alcanza la plata que hay en los bancos.',
      '¿Nos alcanza para los sueldos y el aguinaldo?',
    ],
  ],
} satisfies GuideArea
