import type { Cents } from '#locale/money.ts'
import { type CsvLine, isTruncatedNumber } from '#locale/parseCsv.ts'
import { looksLikeThousands, parseQuantity } from '../../shared/figures.ts'
import { CURRENCIES } from '../../shared/inventory/records.ts'
import type { createAmountParser } from './catalogAmounts.ts'
import type { CatalogCells } from './catalogColumns.ts'

export type CatalogImportRow = {
  sku: string
  nombre: string
  barcode?: string
  categoria?: string
  talle?: string
  color?: string
  /** The column's value. Undefined if the file has no such column. */
  moneda?: string
  costoCentavos: Cents | null
  precioCentavos: Cents | null
  /** The column's value. Undefined if the file has no such column. */
  stockMinimo?: number
  stockInicial: number
}

/**
 * Restores a long code that a spreadsheet has formatted as a number, such as "7790040112349,00" or "7.790040112349E12".
 * Keeps short codes such as "9.5E27", which may be the code of a lamp.
 */
const undoNumberFormat = (code?: string) =>
  code && /^\d\.\d{6,}E\d+$/i.test(code) ? String(Number(code)) : code?.replace(/^(\d{8,})[.,]0+$/, '$1')

type CatalogLine = CsvLine & { row: CatalogCells }

/** Whether the cost or the price is a text without a number, such as the rest of a name or "A convenir". */
export const hasTextAsAmount = ({ row }: CatalogLine) =>
  [row.costo, row.precio].some((text) => text && !/\d/.test(text))

/** Parses a line. `problem` is empty if the line is valid. */
export function parseCatalogLine(
  catalogLine: CatalogLine,
  /** Whether commas without quotes have moved some of the texts to the next columns. */
  isShifted: boolean,
  parseAmount: ReturnType<typeof createAmountParser>,
) {
  const { line, row, badQuotes } = catalogLine
  // Treat a price like "A convenir" as missing, and a quantity like "10 u" as 10.
  const [cost, price] = [row.costo, row.precio].map((text = '', column) =>
    /\d/.test(text) ? parseAmount(text, column) : undefined,
  )
  const quantities = [row.minimo, row.inicial].map((text = '') => text.replace(/\D+$/, ''))
  const [minimum, opening] = quantities.map(parseQuantity)
  const moneda = row.moneda?.toUpperCase().replace(/^(\$|PES(OS?)?)$/, 'ARS') || undefined
  const [sku = '', barcode] = [row.sku, row.barcode].map(undoNumberFormat)
  const lostBarcode = isTruncatedNumber(barcode ?? '')

  function findProblem() {
    if (badQuotes) return 'Hay comillas que se abren y no se cierran.'
    if (isTruncatedNumber(sku)) return 'La planilla acortó el código. Guardá esa columna como texto.'
    // Do not advise to save the file again: a spreadsheet would keep the values in the wrong columns, and this check
    // would not notice them any more.
    if (isShifted)
      return 'Hay más datos que encabezados. Si una coma partió algún dato, volvé a exportar el archivo desde el programa de origen, separado por punto y coma.'
    if (moneda && !CURRENCIES.some((code) => code === moneda)) return 'La moneda tiene que ser ARS o USD.'
    if (minimum === null || opening === null) return 'Escribí las cantidades solo con números, por ejemplo 1200 o 2,5.'
    return cost?.error ?? price?.error
  }

  const product: CatalogImportRow = {
    sku,
    nombre: row.nombre ?? '',
    barcode: lostBarcode ? undefined : barcode,
    categoria: row.categoria,
    talle: row.talle,
    color: row.color,
    moneda,
    costoCentavos: cost?.cents ?? null,
    precioCentavos: price?.cents ?? null,
    stockMinimo: quantities[0] ? (minimum ?? undefined) : undefined,
    stockInicial: opening ?? 0,
  }
  return { line, product, lostBarcode, isAmbiguous: quantities.some(looksLikeThousands), problem: findProblem() ?? '' }
}
