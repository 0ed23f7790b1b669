import { parseAmount } from '#locale/parseAmount.ts'

/**
 * Parses an amount. Other systems export costs with four or more decimals, and the accounting format of spreadsheets
 * shows zero as "$ -".
 */
function parseCatalogAmount(text: string): ReturnType<typeof parseAmount> {
  if (/^\$?\s*-$/.test(text)) return { cents: 0 }
  const [, whole = text, decimals = ''] = /^(.*\d)[.,](\d{4,})$/.exec(text) ?? []
  const amount = parseAmount(whole)
  return amount.error ? amount : { cents: (amount.cents ?? 0) + Math.round(Number(`0.${decimals}`) * 100) }
}

/**
 * Returns a function that parses the amounts of a file. If some of them are "12.5" or "2.1875", "8.125" does not mean
 * eight thousand and is rejected.
 */
export function createAmountParser(amounts: string[]) {
  const decimalMarks = new Set(amounts.flatMap((text) => /([.,])(?:\d{1,2}|\d{4,})$/.exec(text)?.[1] ?? []))
  return (text: string) => {
    const thousands = /^[^.,]*\d([.,])\d{3}$/.exec(text)?.[1]
    return parseCatalogAmount(thousands && decimalMarks.has(thousands) ? '' : text)
  }
}
