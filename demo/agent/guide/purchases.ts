/*
 * Describes the guide's area for suppliers, received invoices and stock.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * "Compra" must start a word but may continue, so "compras" and "comprar" match. "Mercaderia" has
 * no accent, so the pattern needs text without accents to find it. The question about low stock is
 * also the one in the production area.
 */
export default {
  index: 40,
  id: 'compras',
  titulo: 'Compras y stock',
  resumen: 'Proveedores, facturas recibidas y mercadería.',
  icono: 'arrows',
  ruta: '/compras',
  ruta_label: 'Abrir Compras',
  words: /proveedor|\bcompra|orden(es)? de compra|mercaderia/,
  items: [
    ['Deuda con proveedores', 'Cuánto les debés y qué vence primero.', '¿Cuánto les debemos a los proveedores?'],
    [
      'Facturas recibidas',
      'Leo las de servicios y gastos, y marco lo que les falta.',
      'Leé las últimas facturas de servicios.',
    ],
    [
      'Vencimientos de servicios',
      'Las facturas de la semana y las que ya vencieron.',
      '¿Qué facturas de servicios vencen esta semana?',
    ],
    [
      'Envío al sistema de gestión',
      'Te muestro qué se mandaría, sin mandar nada.',
      'Simulá el envío de los documentos al sistema de gestión.',
    ],
    ['Faltantes', 'Los productos con menos stock que el mínimo.', '¿Qué productos tienen poco stock?'],
  ],
} satisfies GuideArea
