import { parseAmount } from '#locale/parseAmount.ts'

/** Parses an amount. Other systems export costs with four or more decimals. */
function parseCatalogAmount(text: string): ReturnType<typeof parseAmount> {
  const [, whole = text, decimals = ''] = /^(.*\d)[.,](\d{4,})$/.exec(text) ?? []
  const amount = parseAmount(whole)
  return amount.error ? amount : { cents: (amount.cents ?? 0) + Math.round(Number(decimals.replace(/^../, '$&.'))) }
}

/** Matches "8.125" and "1.234.567", where the marks may separate thousands. */
const MAY_BE_THOUSANDS = /^\D*[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/

/** Returns the highest number of decimals after "." and after ",", if any amount clearly has decimals there. */
function findMaxDecimals(amounts: string[]) {
  const maxDecimals = new Map<string, number>()
  for (const text of amounts) {
    const [, mark = '', decimals = ''] = (!MAY_BE_THOUSANDS.test(text) && /([.,])(\d+)$/.exec(text)) || []
    maxDecimals.set(mark, Math.max(maxDecimals.get(mark) ?? 0, decimals.length))
  }
  return maxDecimals
}

/**
 * Returns a function that parses the amounts of a file's columns. "8.125" may mean eight thousand, so the other amounts
 * decide. If one of them is like "1397.949", "0.075" or "2.1875", as spreadsheets export calculated prices, "8.125" has
 * decimals, too. If they only have one or two decimals, "8.125" is rejected where a point separates thousands.
 */
export function createAmountParser(columns: string[][]) {
  const maxDecimals = findMaxDecimals(columns.flat())
  const maxDecimalsOfColumns = columns.map(findMaxDecimals)
  return (text: string, column: number) => {
    const mark = text.at(-4) ?? ''
    const decimals = maxDecimals.get(mark)
    // In "1.234.567" the same mark comes twice, so it separates thousands.
    if (!decimals || text.indexOf(mark) < text.length - 4) return parseCatalogAmount(text)
    // A calculated price does not end in 0. "12.500" beside a cost of "2.1875" may still mean twelve thousand. So may
    // "12.999" if no price has clear decimals, since the costs may come from another program.
    const isCalculated = decimals > 2 && maxDecimalsOfColumns[column]?.has(mark) && !text.endsWith('0')
    return parseCatalogAmount(isCalculated || parseAmount(text).error ? `${text}0` : '')
  }
}
