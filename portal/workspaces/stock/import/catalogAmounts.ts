import { parseAmount } from '#locale/parseAmount.ts'

/**
 * Parses an amount. Other systems export costs with four or more decimals, and the accounting format of spreadsheets
 * shows zero as "$ -".
 */
function parseCatalogAmount(text: string): ReturnType<typeof parseAmount> {
  if (/^\$?\s*-$/.test(text)) return { cents: 0 }
  const [, whole = text, decimals = ''] = /^(.*\d)[.,](\d{4,})$/.exec(text) ?? []
  const amount = parseAmount(whole)
  return amount.error ? amount : { cents: (amount.cents ?? 0) + Math.round(Number(decimals.replace(/^../, '$&.'))) }
}

/**
 * Returns a function that parses the amounts of a file. "8.125" may mean eight thousand, so the other amounts decide. If
 * one of them is like "1397.949", "0.075" or "2.1875", as spreadsheets export calculated prices, "8.125" has decimals,
 * too. If they only have one or two decimals, "8.125" is rejected where a point separates thousands.
 */
export function createAmountParser(amounts: string[]) {
  /** The highest number of decimals after "." and after ",". */
  const maxDecimals = new Map<string, number>()
  for (const text of amounts) {
    const [, whole = '', mark = '', decimals = ''] = /(\d*)([.,])(\d+)$/.exec(text) ?? []
    const isUnclear = decimals.length === 3 && whole.length < 4 && whole !== '0'
    if (!isUnclear) maxDecimals.set(mark, Math.max(maxDecimals.get(mark) ?? 0, decimals.length))
  }
  return (text: string) => {
    const mark = text.at(-4) ?? ''
    const decimals = maxDecimals.get(mark)
    // In "1.234.567" the same mark comes twice, so it separates thousands.
    if (!decimals || text.indexOf(mark) < text.length - 4) return parseCatalogAmount(text)
    // A calculated price does not end in 0. "12.500" beside a cost of "2.1875" may still mean twelve thousand.
    const isCalculated = decimals > 2 && !text.endsWith('0')
    return parseCatalogAmount(isCalculated || parseAmount(text).error ? `${text}0` : '')
  }
}
