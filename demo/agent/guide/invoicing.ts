/*
 * Describes the guide's area for sales, invoices and collections, from looking up open invoices to
 * registering payments.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * The pattern leaves out what belongs to other areas. "Facturas de luz" does not match, because
 * the text after "facturas" names a service, and "portal de clientes" does not match through
 * "clientes". Another word can still match: "cobr" finds "cobro", "cobrar" and "cobranza". "Pago"
 * must end there, so "pagos" does not count. The pattern is in lower case, without accents and
 * without the `i` flag, so "Teléfono" as typed would not be recognized as a service.
 */
export default {
  index: 20,
  id: 'facturacion',
  titulo: 'Ventas y cobranzas',
  resumen: 'Qué facturaste, quién te debe y cómo reclamarlo.',
  icono: 'document',
  ruta: '/facturacion',
  ruta_label: 'Abrir Facturación',
  words:
    /\b(facturas?\b(?! de (luz|gas|agua|telefono|internet|servicios))|comprobante|(?<!portal de )clientes?\b|cobr|pago\b)/,
  items: [
    ['Facturas abiertas', 'Las que te falta cobrar, por vencimiento.', '¿Qué facturas siguen abiertas?'],
    ['Ventas', 'El total de un período, por sucursal o por cliente.', '¿Cuánto vendimos el mes pasado?'],
    ['Últimos comprobantes', 'Lo más reciente, con la respuesta de ARCA.', 'Mostrame los últimos comprobantes.'],
    ['Clientes', 'Plazo, saldo y última factura de cada uno.', 'Mostrame la lista de clientes.'],
    ['Reclamos de pago', 'Dejo un correo listo para cada cliente atrasado.', 'Prepará los recordatorios de pago.'],
    ['Correos', 'Lo redacto con su factura, y lo enviás vos.', 'Redactá un correo por la factura más vencida.'],
    ['Formato de factura', 'Lo preparo, lo revisás y lo aceptás.', 'Mostrame el nuevo formato de factura.'],
    ['Aceptar un formato', 'Si ya lo viste y te gusta, lo aceptás desde acá.', 'Quiero aceptar el formato de factura.'],
    ['Una factura nueva', 'La preparo, y la emitís vos.', 'Haceme una factura para Textil Once por 3 resmas.'],
    ['Borradores', 'Varios de una vez, sin emitir ninguno.', 'Prepará borradores iguales a las últimas seis facturas.'],
    [
      'Lotes importados',
      'Cuántas facturas están listas y cuántas hay que corregir.',
      '¿Cómo viene el último lote de facturas?',
    ],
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
      'Un ayudante las revisa mientras seguimos.',
      'Revisá en paralelo la cuenta de cada cliente con deuda.',
    ],
    ['Facturas repetidas', 'Las busco mientras hacés otra cosa y te aviso.', 'Buscá facturas repetidas.'],
  ],
} satisfies GuideArea
