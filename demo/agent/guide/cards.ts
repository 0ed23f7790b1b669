import type { GuideArea } from '../guideAreas.ts'

export default {
  place: 30,
  id: 'tarjetas',
  titulo: 'Tarjetas',
  resumen: 'Lo que liquidó cada procesadora y lo que te descontó.',
  icono: 'credit_card',
  items: [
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
