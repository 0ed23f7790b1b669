import { asRecord } from '#base/values.ts'
import { formatQuantity } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'

/** Returns "2,5 kg". */
export const formatQuantityWithUnit = (quantity: number, { unidad }: StockProduct) =>
  `${formatQuantity(quantity)} ${unidad}`

/** Returns all attributes that the server sends, with their values as text. */
export const attributesOf = ({ atributos }: StockProduct) =>
  Object.entries(asRecord(atributos)).map(([name, value]) => ({ name, text: String(value ?? '') }))
