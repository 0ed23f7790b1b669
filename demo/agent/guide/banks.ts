/*
 * Describes the guide's area for bank accounts, cash and cheques, with requests that a user can
 * send to the agent.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * In `words`, only the start of a word is anchored, so "transfer" also finds "transferencia". Each
 * item has a title, a short explanation and a request in the user's voice.
 */
export default {
  index: 10,
  id: 'bancos',
  titulo: 'Bancos y caja',
  resumen: 'Cuánta plata hay, cuánta va a haber y qué falta conciliar.',
  icono: 'banknotes',
  ruta: '/bancos/cuentas',
  ruta_label: 'Abrir Bancos',
  words: /\b(bancos?|transfer|cheques?|extracto|cuentas? bancaria)/,
  items: [
    [
      'Proyección de caja',
      'Sumo lo que vence y te aviso si el saldo no alcanza.',
      '¿Cómo viene la caja en los próximos 60 días?',
    ],
    ['Saldos', 'Cuánto hay en cada cuenta, y de qué día es el dato.', '¿Cuánta plata hay en los bancos?'],
    ['Datos al día', 'Le pido al banco los movimientos que faltan.', 'Actualizá los datos de Galicia.'],
    [
      'Conciliación',
      'Comparo el extracto con tus comprobantes y te muestro lo que no coincide.',
      'Conciliá el Banco Galicia del mes pasado.',
    ],
    ['Cheques', 'Los que vencen, a cobrar y a pagar.', '¿Qué cheques vencen este mes?'],
  ],
} satisfies GuideArea
