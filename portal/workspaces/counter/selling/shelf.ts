import { toSearchText } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'

const SHOWN_FOUND = 24
const SHOWN_UNASKED = 18

/** A barcode may come as a number. */
const codeOf = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toLowerCase()

/** The catalogue, made ready once for a search at every key of a scanner. */
export function shelfOf(products: StockProduct[]) {
  const entries = products.map((product) => {
    const codes = [product.barcode, product.sku].map(codeOf).filter(Boolean)
    return {
      product,
      codes,
      category: asText(product.categoria).trim(),
      words: toSearchText(...codes, product.nombre),
    }
  })

  function shown(text: string, category: string) {
    const wanted = toSearchText(text)
    return entries
      .filter((entry) => (!category || entry.category === category) && entry.words.includes(wanted))
      .slice(0, wanted ? SHOWN_FOUND : SHOWN_UNASKED)
      .map(({ product }) => product)
  }

  // Reversed, so that of two products with one code the first stays.
  const byCode = new Map(
    entries.toReversed().flatMap(({ codes, product }) => codes.map((code) => [code, product] as const)),
  )
  const hasCode = (text: string) => byCode.has(codeOf(text))

  /** What Enter may mean: the product with that very code, in whichever category; failing that, those shown. */
  function meant(text: string, category: string) {
    const exact = byCode.get(codeOf(text))
    return exact ? [exact] : shown(text, category)
  }

  const categories = [...new Set(entries.map(({ category }) => category))].filter(Boolean)
  return { shown, meant, hasCode, categories: categories.sort((one, other) => one.localeCompare(other, 'es')) }
}

export type Shelf = ReturnType<typeof shelfOf>
