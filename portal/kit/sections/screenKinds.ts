// The kinds of widget that are a whole screen, with a header and a search of their own.

import type { WidgetKind } from '#core/api/boardRecords.ts'

export const RECONCILIATIONS: WidgetKind[] = [
  'conciliacion_bancaria',
  'conciliacion_ventas',
  'conciliacion_liquidaciones',
]
export const SCREENS_WITH_OWN_PERIOD: WidgetKind[] = [
  ...RECONCILIATIONS,
  'impuestos',
  'liquidaciones',
  'ventas',
  'promociones',
  'cobros',
  'facturas',
  'banco',
  'cheques',
  'cartera_inversiones',
  'flujo_caja',
  'cierre',
]
export const SCREENS: WidgetKind[] = [
  ...SCREENS_WITH_OWN_PERIOD,
  'cuentas_corrientes',
  'rentabilidad',
  'crm_pipeline',
  'finanzas_personales',
]
