import type { GuideArea } from '../guideAreas.ts'

export default {
  place: 20,
  id: 'facturacion',
  titulo: 'Ventas y cobranzas',
  resumen: 'Qué facturaste, quién te debe y cómo reclamarlo.',
  icono: 'document',
  ruta: '/facturacion',
  ruta_label: 'Abrir Facturación',
  items: [
    ['Facturas abiertas', 'Las que todavía tienen saldo, por vencimiento.', '¿Qué facturas siguen abiertas?'],
    ['Ventas', 'El total de un período, por sucursal o por cliente.', '¿Cuánto vendimos el mes pasado?'],
    ['Últimos comprobantes', 'Lo más reciente, con la respuesta de ARCA.', 'Mostrame los últimos comprobantes.'],
    ['Clientes', 'Plazo, saldo y última factura de cada uno.', 'Mostrame la lista de clientes.'],
    ['Reclamos de pago', 'Redacto un texto para cada cliente atrasado.', 'Prepará los recordatorios de pago.'],
    ['Correos', 'Lo redacto con su factura, y lo enviás vos.', 'Redactá un correo por la factura más vencida.'],
    ['Formato de factura', 'Lo preparo, lo revisás y lo aceptás.', 'Mostrame el nuevo formato de factura.'],
    [
      'Repetir facturas',
      'Te las muestro, y las emito cuando confirmás.',
      'Emití de nuevo la última factura en pesos y la última en dólares.',
    ],
    [
      'Registrar cobros',
      'De a uno o todos juntos, con tu permiso.',
      'Registrá el cobro de las tres facturas más vencidas.',
    ],
    [
      'Revisión de cuentas',
      'Un ayudante las recorre mientras seguimos.',
      'Revisá en paralelo la cuenta de cada cliente con deuda.',
    ],
  ],
} satisfies GuideArea
