/*
 * Describes the guide's area for the portal where clients see their accounts.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * The pattern for invoicing skips "clientes" after "portal de ", so that this phrase points here.
 */
export default {
  index: 25,
  id: 'portal',
  titulo: 'Portal de clientes',
  resumen: 'Un enlace para que cada uno vea su cuenta e informe sus pagos.',
  icono: 'link',
  ruta: '/portal-clientes',
  ruta_label: 'Abrir Portal de clientes',
  words: /portal/,
  items: [
    ['Clientes atrasados', 'A quiénes conviene mandarles su enlace.', '¿Quiénes nos deben facturas vencidas?'],
    ['Cuenta de un cliente', 'Su saldo, antes de compartírselo.', '¿Cómo está la cuenta de Textil Once?'],
  ],
} satisfies GuideArea
