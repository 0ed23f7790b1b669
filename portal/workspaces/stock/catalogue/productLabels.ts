import { asRecord } from '#base/values.ts'
import { formatQuantity } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'

/** "2,5 kg". */
export const inUnits = (quantity: number, { unidad }: StockProduct) => `${formatQuantity(quantity)} ${unidad}`

/** Whatever names the server sends, each with its value as text. */
export const attributesOf = ({ atributos }: StockProduct) =>
  Object.entries(asRecord(atributos)).map(([name, value]) => ({ name, text: String(value ?? '') }))
