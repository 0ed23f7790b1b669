import { toSearchText } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'

const MAX_SEARCH_RESULTS = 24
const MAX_WITHOUT_SEARCH = 18

/** Normalizes a barcode or SKU. The server may send a barcode as a number. */
const normalizeCode = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toLowerCase()

/** Removes the leading zeros of a barcode. Spreadsheets remove them too, and some scanners add a zero. */
const removeLeadingZeros = (code: string) => code.replace(/^0+(?=\d{8,}$)/, '')

/** Prepares the product catalogue once, so that it can be searched quickly while the user types or scans. */
export function createProductIndex(products: StockProduct[]) {
  const entries = products.map((product) => {
    const codes = [product.barcode, product.sku].map(normalizeCode).filter(Boolean)
    return {
      product,
      codes,
      category: asText(product.categoria).trim(),
      words: toSearchText(...codes, product.nombre),
    }
  })

  function search(text: string, category: string) {
    const wanted = toSearchText(text)
    const found = entries.filter((entry) => (!category || entry.category === category) && entry.words.includes(wanted))
    // Put the product with exactly this code first. Hundreds of longer codes may contain it, and only the first results
    // are shown.
    const code = normalizeCode(text)
    const exact = found.filter(({ codes }) => codes.includes(code))
    return [...new Set([...exact, ...found])]
      .slice(0, wanted ? MAX_SEARCH_RESULTS : MAX_WITHOUT_SEARCH)
      .map(({ product }) => product)
  }

  // Reverse the order, so that the maps keep the first of two products with the same code.
  const codesWithProduct = entries
    .toReversed()
    .flatMap(({ codes, product }) => codes.map((code) => [code, product] as const))
  const byCode = new Map(codesWithProduct)
  const byCodeWithoutZeros = new Map(codesWithProduct.map(([code, product]) => [removeLeadingZeros(code), product]))
  const hasCode = (text: string) => byCode.has(normalizeCode(text))

  function findByCode(text: string) {
    const code = normalizeCode(text)
    return byCode.get(code) ?? byCodeWithoutZeros.get(removeLeadingZeros(code))
  }

  /** Returns the product with exactly this code, in any category. If there is none, returns the search results. */
  function findForEnter(text: string, category: string) {
    const exact = findByCode(text)
    return exact ? [exact] : search(text, category)
  }

  const categories = [...new Set(entries.map(({ category }) => category))].filter(Boolean)
  categories.sort((one, other) => one.localeCompare(other, 'es'))
  return { search, findByCode, findForEnter, hasCode, categories }
}

export type ProductIndex = ReturnType<typeof createProductIndex>
