// The kinds of widget that are a whole screen, with a header and a search of their own.

export const RECONCILIATIONS = ['conciliacion_bancaria', 'conciliacion_ventas', 'conciliacion_liquidaciones']
export const SCREENS_WITH_OWN_PERIOD = [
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
export const SCREENS = [
  ...SCREENS_WITH_OWN_PERIOD,
  'cuentas_corrientes',
  'rentabilidad',
  'crm_pipeline',
  'finanzas_personales',
]
