import type { GuideArea } from '../guideAreas.ts'

export default {
  index: 30,
  id: 'tarjetas',
  titulo: 'Tarjetas',
  resumen: 'Lo que vendiste, lo que liquidó cada procesadora y lo que te descontó.',
  icono: 'credit_card',
  items: [
    ['Ventas con tarjeta', 'Por sucursal, y cuánto fue en cuotas.', '¿Cuánto vendimos con tarjeta este mes?'],
    [
      'Costo de las cuotas',
      'Lo que pagaste por financiar tus ventas.',
      '¿Cuánto nos costaron las cuotas el mes pasado?',
    ],
    ['Cobros por entidad', 'Bruto y neto de cada procesadora.', '¿Cuánto cobramos con tarjetas este mes?'],
    ['Liquidaciones', 'Cuántas hubo y cuánto sumaron.', 'Resumí las liquidaciones del mes pasado.'],
    [
      'Revisión de cobros',
      'Busco aranceles de más y pagos que no llegaron.',
      '¿Me cobraron bien las tarjetas el mes pasado?',
    ],
    ['Cruce con el banco', 'Cada liquidación contra su acreditación.', 'Cruzá las liquidaciones con el banco.'],
  ],
} satisfies GuideArea
