import { foldForSearch } from '#base/text.ts'

const HEADER_NAMES = {
  sku: ['sku', 'codigo'],
  nombre: ['nombre', 'descripcion', 'producto'],
  barcode: ['barcode', 'codigo_barras', 'ean'],
  categoria: ['categoria', 'rubro'],
  talle: ['talle'],
  color: ['color'],
  moneda: ['moneda'],
  costo: ['costo', 'costo_sin_iva'],
  precio: ['precio', 'precio_venta'],
  minimo: ['stock_minimo', 'minimo'],
  inicial: ['stock_inicial', 'stock', 'cantidad'],
}

/** The texts of a row. A text is undefined if the file has no such column or the row is too short. */
export type CatalogCells = Partial<Record<keyof typeof HEADER_NAMES, string>>

/**
 * Returns a function that converts the cells of a row into an object with named texts. Throws if the file has no column
 * for the SKU or the name.
 */
export function createRowMapper(headers: string[]) {
  // Converts "Precio de venta" to `precio_venta`.
  const names = headers.map((header) =>
    foldForSearch(header.replaceAll('"', '').trim()).replace(/[\s_]+(de[\s_]+)?/g, '_'),
  )
  const indexes = new Map(
    Object.entries(HEADER_NAMES).map(([column, words]) => [column, names.findIndex((name) => words.includes(name))]),
  )
  if (indexes.get('sku') === -1 || indexes.get('nombre') === -1) {
    throw new Error('El CSV debe incluir al menos las columnas «sku» y «nombre».')
  }
  return (cells: string[]): CatalogCells =>
    Object.fromEntries(Array.from(indexes, ([column, index]) => [column, cells[index]?.trim()]))
}
