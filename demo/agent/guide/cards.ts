/*
 * Describes the guide's area for card sales, what the cards paid and what they deducted.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * It has neither a `words` pattern nor a route with its label, which `GuideArea` allows. The
 * requests use relative periods such as "este mes", so they do not go out of date. Keep each one a
 * full message that makes sense without its title.
 */
export default {
  index: 30,
  id: 'tarjetas',
  titulo: 'Tarjetas',
  resumen: 'Lo que vendiste, lo que te pagó cada tarjeta y lo que te descontó.',
  icono: 'credit_card',
  items: [
    ['Ventas con tarjeta', 'Por sucursal, y cuánto fue en cuotas.', '¿Cuánto vendimos con tarjeta este mes?'],
    [
      'Costo de las cuotas',
      'Lo que pagaste por financiar tus ventas.',
      '¿Cuánto nos costaron las cuotas el mes pasado?',
    ],
    [
      'Cobros con tarjeta',
      'Cuánto te pagó cada una, con los descuentos y sin ellos.',
      '¿Cuánto cobramos con tarjetas este mes?',
    ],
    ['Liquidaciones', 'Cuántas hubo y cuánto sumaron.', 'Resumí las liquidaciones del mes pasado.'],
    [
      'Revisión de cobros',
      'Busco comisiones de más y pagos que no llegaron.',
      '¿Me cobraron bien las tarjetas el mes pasado?',
    ],
    [
      'Pagos en el banco',
      'Reviso que cada liquidación haya llegado a tu cuenta.',
      'Cruzá las liquidaciones con el banco.',
    ],
  ],
} satisfies GuideArea
