import banks from '../sections/banks.ts'
import treasury from '../sections/treasury.ts'

/** The words that ask for each widget of the treasury and bank sections. */
const NAMES: Record<string, string> = {
  flujo_caja: 'tablero de (la )?caja',
  cobros_estado: 'estado de los cobros',
  calendario: 'calendario de (cobros|liquidaciones)',
  agenda: 'agenda de (pagos|vencimientos)',
  cuentas: 'estado de las cuentas',
  mapa: 'mapa de (las )?(ventas|provincias)',
  cronograma: 'cronograma de (cobros|facturas|vencimientos)',
  progreso: 'avance de la meta',
  reloj: 'reloj de los mercados',
  banco: 'tablero de (los )?bancos',
}

export const TREASURY_WIDGET_NAMES = new RegExp(Object.values(NAMES).join('|'))

export function findRequestedTreasuryWidget(words: string) {
  const widget = [...treasury.section.widgets, ...banks.section.widgets].find(({ tipo }) =>
    new RegExp(NAMES[tipo] ?? tipo).test(words),
  )
  return widget && { ...structuredClone(widget), pestana: undefined }
}
