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
  ],
} satisfies GuideArea
