/** The first matching rule wins: "deposito" is stock, although it contains "pos". */
const RULES = [
  ['bancos', /banco|concili/],
  ['calendario', /calend|venc|agenda/],
  ['facturacion', /factur|recib|arca/],
  ['impuestos', /impuest|iva|iibb|fiscal/],
  ['compras', /compra|proveed/],
  ['stock', /stock|invent|deposito/],
  ['correo', /correo|mail/],
  ['libros', /libro|contab/],
  ['pos', /pos|mostrador|caja/],
  ['cobros', /cobro|venta|tienda|billetera|mercadopago|liquid/],
] as const

export type ArtworkKind = (typeof RULES)[number][0] | 'tablero'

export function templateArtworkKind(id: string, icon?: string): ArtworkKind {
  const words = `${id} ${icon ?? ''}`.toLowerCase()
  return RULES.find(([, pattern]) => pattern.test(words))?.[0] ?? 'tablero'
}
