import { parseAmount } from '#locale/parseAmount.ts'

/** Parses an amount. Other systems export costs with four or more decimals, which are rounded to cents. */
function parseCatalogAmount(text: string): ReturnType<typeof parseAmount> {
  const [, whole = text, decimals = ''] = /^(.*\d)[.,](\d{4,})$/.exec(text) ?? []
  const amount = parseAmount(whole)
  return amount.error ? amount : { cents: (amount.cents ?? 0) + Math.round(Number(decimals.replace(/^../, '$&.'))) }
}

/** Matches amounts like "8.125" and "1.234.567", whose marks may separate thousands. */
const MAY_BE_THOUSANDS = /^\D*[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/

/**
 * Returns the highest number of decimals after "." and after ",". Ignores amounts like "8.125", which may have none.
 */
function findMaxDecimals(amounts: string[]) {
  const maxDecimals = new Map<string, number>()
  for (const text of amounts) {
    const [, mark = '', decimals = ''] = (!MAY_BE_THOUSANDS.test(text) && /([.,])(\d+)$/.exec(text)) || []
    maxDecimals.set(mark, Math.max(maxDecimals.get(mark) ?? 0, decimals.length))
  }
  return maxDecimals
}

/**
 * Returns a function that parses the amounts of a file. "8.125" may mean eight or eight thousand, so the other amounts
 * decide. If any of them clearly has three or more decimals, it means eight. If they have only one or two, it is
 * rejected where a point separates thousands.
 */
export function createAmountParser(columns: string[][]) {
  const maxDecimals = findMaxDecimals(columns.flat())
  const maxDecimalsOfColumns = columns.map(findMaxDecimals)
  return (text: string, column: number) => {
    const mark = text.at(-4) ?? ''
    const decimals = maxDecimals.get(mark)
    // If the same mark occurs twice, as in "1.234.567", it separates thousands.
    if (!decimals || text.indexOf(mark) < text.length - 4) return parseCatalogAmount(text)
    // A price that a spreadsheet has calculated never ends with a 0, so "12.500" may still mean twelve thousand. So may
    // "12.999" if only the other column clearly has decimals, because that one may come from another program.
    const isCalculated = decimals > 2 && maxDecimalsOfColumns[column]?.has(mark) && !text.endsWith('0')
    return parseCatalogAmount(isCalculated || parseAmount(text).error ? `${text}0` : '')
  }
}
