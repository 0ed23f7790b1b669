import Papa from 'papaparse'

/**
 * Recognizes "Pérez", "José", "Sánchez" and "Descripción" from a Mac, wrongly decoded as Windows text. "ñ" does not
 * count: it becomes a dash, which may be a real one, as in "Buenos Aires–a Córdoba".
 */
const MAC_LETTERS = /\p{L}[Ž‡]\p{Ll}|\p{Ll}Ž|i—n(?!\p{L})/u

/**
 * Decodes the text of a spreadsheet. It may be saved as UTF-8, as UTF-16 with a byte-order mark, or in the Western
 * encoding of Windows or of a Mac.
 */
export function decodeText(bytes: Uint8Array): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    const text = new TextDecoder('windows-1252').decode(bytes)
    return MAC_LETTERS.test(text) ? new TextDecoder('macintosh').decode(bytes) : text
  }
}

/** Returns the text of a file, or of a response that contains one. */
export const decodeTextFile = async (file: Blob | Response) => decodeText(new Uint8Array(await file.arrayBuffer()))

/** A first line "sep=;" tells spreadsheets the separator. They do not show it as a row. */
const SEPARATOR_LINE = /^sep=(.)\r?\n/i

/** Finds the separator in the first line only, because the rows below may have more decimal commas than semicolons. */
export function detectSeparator(text: string): string {
  const declared = SEPARATOR_LINE.exec(text)?.[1]
  if (declared) return declared
  const heading = text.replace(/"[^"]*"/g, '').match(/[^\r\n]+/)?.[0] ?? ''
  const count = (separator: string) => heading.split(separator).length
  return [';', '\t', ',', '|'].reduce((best, separator) => (count(separator) > count(best) ? separator : best))
}

/**
 * Removes the apostrophe that `escapeFormula` and spreadsheets put before text that would run as a formula. Files from
 * online shops also have one before codes and phone numbers.
 */
const withoutApostrophe = (cell: string) => (/^'(\s*[=@+-]|[\d ]+$)/.test(cell) ? cell.slice(1) : cell)

/** Whether a spreadsheet has shortened a long barcode or a CUIT to "7,79004E+12". Its last digits are lost. */
export const isTruncatedNumber = (cell: string) => /^\d([.,]\d+)?E\+\d+$/i.test(cell)

/**
 * `line` is the number of the row in a spreadsheet. `badQuotes`: a quote is not closed, so this row contains those
 * after it.
 */
export type CsvLine = { line: number; cells: string[]; badQuotes: boolean }

/** Matches two neighboring cells, joined by a line break, that were "1234,50" or, in Mexico, "1,234" or "1,234.50". */
const SPLIT_AMOUNT = /^[^\w\n]*([\d.]+\n\d\d?|\d{1,3}\n\d{3}(\.\d+)?)$/m

/** Matches two neighboring cells, joined by a line break, that were "Salta, Capital" or "Lavandina 1,5 l". */
const SPLIT_NAME = /\n \p{L}| \d+\n\d+ ?\p{L}/u

/**
 * Returns the lines of a comma-separated table in which a comma without quotes seems to have split an amount or a name.
 * The rest of such a line is in the wrong columns: a cost would be stored as the price.
 */
export function findShiftedLines<Line extends CsvLine>(
  lines: Line[],
  columnCount: number,
  /** Another sign of a shifted line, for callers that know what the columns contain. */
  looksShifted?: (line: Line) => boolean,
): Line[] {
  const hasExtraCell = ({ cells }: Line, pattern: RegExp) => cells.slice(columnCount).some((cell) => pattern.test(cell))
  const longLines = lines.filter(({ cells }) => cells.length > columnCount)
  const suspects = longLines.filter(
    (line) =>
      hasExtraCell(line, /^\W*[\d.]+\s*$/) ||
      SPLIT_AMOUNT.test(line.cells.map((cell) => cell.trim()).join('\n')) ||
      SPLIT_NAME.test(line.cells.join('\n')) ||
      looksShifted?.(line),
  )
  const filledSuspects = suspects.filter((line) => hasExtraCell(line, /\S/))
  // Excel adds empty cells to the lines around a remark, and some programs end every line with a comma. There, a quantity
  // of 3 before a price of 250 only looks like a split amount. So ignore suspects whose extra cells are empty, unless all
  // long lines are such suspects.
  return filledSuspects.length || suspects.length < longLines.length ? filledSuspects : suspects
}

/** Returns the rows of a file without its empty lines, for callers that must say in which line an error is. */
export function parseCsvLines(content: string | Uint8Array, separator?: string): CsvLine[] {
  const text = typeof content === 'string' ? content : decodeText(content)
  const table = text.replace(SEPARATOR_LINE, '')
  const { data, errors } = Papa.parse<string[]>(table, { delimiter: separator ?? detectSeparator(text) })
  const broken = new Set(errors.map(({ row }) => row))
  return data
    .map((cells, index) => ({ line: index + 1, cells: cells.map(withoutApostrophe), badQuotes: broken.has(index) }))
    .filter(({ cells }) => cells.some((cell) => cell.trim()))
}

/** Returns the rows of a file as texts, without its empty lines. */
export const parseCsvText = (content: string | Uint8Array, separator?: string): string[][] =>
  parseCsvLines(content, separator).map(({ cells }) => cells)
