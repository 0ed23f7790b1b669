import Papa from 'papaparse'

/**
 * Matches text from a Mac that was decoded as Windows text: "Pérez" becomes "PŽrez". Ignores "ñ", which becomes a dash,
 * because the text may contain real dashes.
 */
const MAC_LETTERS = /\p{L}[Ž‡]\p{Ll}|\p{Ll}Ž|i—n(?!\p{L})/u

/**
 * Decodes the text of a spreadsheet, which may be saved as UTF-8, as UTF-16 or in an older encoding of Windows or the
 * Mac.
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

/** A first line like "sep=;", which tells spreadsheets the separator. It is not a row of the table. */
const SEPARATOR_LINE = /^sep=(.)\r?\n/i

/**
 * Finds the separator. Reads only the first line, because the rows below may have more decimal commas than semicolons.
 */
export function detectSeparator(text: string): string {
  const declared = SEPARATOR_LINE.exec(text)?.[1]
  if (declared) return declared
  const heading = text.replace(/"[^"]*"/g, '').match(/[^\r\n]+/)?.[0] ?? ''
  const count = (separator: string) => heading.split(separator).length
  return [';', '\t', ',', '|'].reduce((best, separator) => (count(separator) > count(best) ? separator : best))
}

/**
 * Removes an apostrophe before a formula or a number. Spreadsheets and `escapeFormula` add one to text that looks like
 * a formula, and online shops add one to codes and phone numbers.
 */
const removeLeadingApostrophe = (cell: string) => (/^'(\s*[=@+-]|[\d ]+$)/.test(cell) ? cell.slice(1) : cell)

/** Whether a spreadsheet has shortened a long number, such as a barcode, to "7,79004E+12". Its last digits are lost. */
export const isTruncatedNumber = (cell: string) => /^\d([.,]\d+)?E\+\d+$/i.test(cell)

/**
 * `line` is the number of the row in a spreadsheet. If `badQuotes` is true, a closing quote is missing, so the
 * cells also contain the rows below.
 */
export type CsvLine = { line: number; cells: string[]; badQuotes: boolean }

/**
 * Matches an amount that a comma has split into two cells, here joined by a line break. The amount was "1234,50" or, in
 * Mexico, "1,234" or "1,234.50".
 */
const SPLIT_AMOUNT = /^[^\w\n]*([\d.]+\n\d\d?|\d{1,3}\n\d{3}(\.\d+)?)$/m

/**
 * Matches a name that a comma has split into two cells, here joined by a line break. The name was, for example, "Salta,
 * Capital" or "Lavandina 1,5 l".
 */
const SPLIT_NAME = /\n \p{L}| \d+\n\d+ ?\p{L}/u

/**
 * Returns the lines of a comma-separated table in which a comma without quotes seems to have split an amount or a name
 * into two cells. All cells after it are in the wrong column: a cost would be stored as the price.
 */
export function findLinesWithShiftedCells<Line extends CsvLine>(
  lines: Line[],
  columnCount: number,
  /** An additional check, for callers that know what the columns contain. */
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
  // Some programs add empty cells at the end of correct lines. So ignore suspects whose extra cells are empty. But if
  // all long lines are such suspects, they are probably shifted.
  return filledSuspects.length || suspects.length < longLines.length ? filledSuspects : suspects
}

/** Returns the rows of a file, without empty lines. Use this if an error message must name the line. */
export function parseCsvLines(content: string | Uint8Array, separator?: string): CsvLine[] {
  const text = typeof content === 'string' ? content : decodeText(content)
  const table = text.replace(SEPARATOR_LINE, '')
  const { data, errors } = Papa.parse<string[]>(table, { delimiter: separator ?? detectSeparator(text) })
  const broken = new Set(errors.map(({ row }) => row))
  return data
    .map((cells, index) => ({
      line: index + 1,
      cells: cells.map(removeLeadingApostrophe),
      badQuotes: broken.has(index),
    }))
    .filter(({ cells }) => cells.some((cell) => cell.trim()))
}

/** Returns the cells of each row of a file, without empty lines. */
export const parseCsvText = (content: string | Uint8Array, separator?: string): string[][] =>
  parseCsvLines(content, separator).map(({ cells }) => cells)
