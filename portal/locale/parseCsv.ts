import Papa from 'papaparse'

/**
 * "Pérez", "José", "Sánchez", "Descripción" and "Peña" of a Mac, read as Windows text. Its "ó" and "ñ" are dashes there,
 * which stand between words too, but not before a lone last letter.
 */
const MAC_LETTERS = /\p{L}[Ž‡]\p{Ll}|\p{Ll}Ž|i—n(?!\p{L})|\p{L}{2}–[ao](?!\p{L})/u

/** Spreadsheets save text as UTF-8, as UTF-16 with a byte-order mark, or in the Western code page of Windows or of a Mac. */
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

/** A first line "sep=;" tells spreadsheets the separator, and they show no such row. */
const SEPARATOR_LINE = /^sep=(.)\r?\n/i

/** Judged by the heading alone: in the rows, decimal commas outnumber semicolons. */
export function separatorOf(text: string): string {
  const declared = SEPARATOR_LINE.exec(text)?.[1]
  if (declared) return declared
  const heading = text.replace(/"[^"]*"/g, '').match(/[^\r\n]+/)?.[0] ?? ''
  const count = (separator: string) => heading.split(separator).length
  return [';', '\t', ',', '|'].reduce((best, separator) => (count(separator) > count(best) ? separator : best))
}

/** Without the mark that `escapeFormula` and spreadsheets put before a text which would run. */
const withoutFormulaMark = (cell: string) => (/^'\s*[=@+-]/.test(cell) ? cell.slice(1) : cell)

/** What a spreadsheet saves of a long barcode or a CUIT, "7,79004E+12": its last digits are gone. */
export const isTruncatedNumber = (cell: string) => /^\d([.,]\d+)?E\+\d+$/i.test(cell)

/** `line` is the row's number in a spreadsheet. A row whose quotes do not close has swallowed those after it. */
export type CsvLine = { line: number; cells: string[]; badQuotes: boolean }

/** The rows of a file without its empty lines, for a reader that must say where a fault stands. */
export function parseCsvLines(content: string | Uint8Array, separator?: string): CsvLine[] {
  const text = typeof content === 'string' ? content : decodeText(content)
  const table = text.replace(SEPARATOR_LINE, '')
  const { data, errors } = Papa.parse<string[]>(table, { delimiter: separator ?? separatorOf(text) })
  const broken = new Set(errors.map(({ row }) => row))
  return data
    .map((cells, index) => ({ line: index + 1, cells: cells.map(withoutFormulaMark), badQuotes: broken.has(index) }))
    .filter(({ cells }) => cells.some((cell) => cell.trim()))
}

/** The rows of a file as texts, without its empty lines. */
export const parseCsv = (content: string | Uint8Array, separator?: string): string[][] =>
  parseCsvLines(content, separator).map(({ cells }) => cells)
