export type CsvCell = string | number | null | undefined

type Dialect = {
  separator: string
  quoteAll?: boolean
  /** Puts quotes around cells with a comma, semicolon or tab, because a spreadsheet may treat any as the separator. */
  quoteBoth?: boolean
  byteOrderMark?: boolean
  lineEnd: string
  decimalMark: string
  /**
   * True if a program reads the file, such as the server or the assistant. Formulas are escaped only for spreadsheets.
   */
  forPrograms?: boolean
}

const FOR_SPREADSHEETS = { byteOrderMark: true, lineEnd: '\r\n' }

const DIALECTS = {
  semicolon: { ...FOR_SPREADSHEETS, separator: ';', decimalMark: ',' },
  semicolonQuoted: { ...FOR_SPREADSHEETS, separator: ';', decimalMark: ',', quoteAll: true },
  commaQuoted: { ...FOR_SPREADSHEETS, separator: ',', decimalMark: '.', quoteAll: true },
  comma: { separator: ',', lineEnd: '\n', decimalMark: '.' },
  semicolonPoint: { ...FOR_SPREADSHEETS, separator: ';', decimalMark: '.', quoteBoth: true },
  commaPoint: { separator: ',', lineEnd: '\n', decimalMark: '.', quoteBoth: true },
  /** For pasting into a spreadsheet. */
  tabs: { separator: '\t', lineEnd: '\n', decimalMark: ',' },
  upload: { separator: ';', lineEnd: '\n', decimalMark: ',', forPrograms: true },
} satisfies Record<string, Dialect>

export type CsvDialect = keyof typeof DIALECTS

/**
 * Matches text that a spreadsheet would run as a formula. A plus or minus sign is harmless alone and before an amount
 * or a phone number. Quotes around a formula are no protection, since spreadsheets remove them from pasted text.
 */
const FORMULA = /^(?:[\t\r]|[\s"]*(?:[=@]|[+-](?![\d\s().,-]*$)))/
/**
 * Matches a separator before a formula, as in "Sur;=A1". In Argentina, spreadsheets expect semicolons. If the file has
 * commas instead, they split the name there, in spite of its quotes. A plural like "caja(s)" is no formula.
 */
const SEPARATOR_BEFORE_FORMULA = /[,;\t\r\n][ "]*(?==|[@+-][^,;\n]*[a-z](?!\(e?s\))[(|])/gi

/** Escapes text that does not come from us. Otherwise a spreadsheet might run it as a formula. */
export const escapeFormula = (text: string) => text.replace(FORMULA, "'$&").replace(SEPARATOR_BEFORE_FORMULA, "$&'")

function csvCell(cell: CsvCell, dialect: Dialect): string {
  let text = typeof cell === 'number' ? String(cell).replace('.', dialect.decimalMark) : (cell ?? '')
  if (typeof cell === 'string' && !dialect.forPrograms) text = escapeFormula(cell)
  const splits = dialect.quoteBoth ? /[,;\t]/.test(text) : text.includes(dialect.separator)
  const quoted = dialect.quoteAll || splits || /["\r\n]/.test(text)
  return quoted ? `"${text.replaceAll('"', '""')}"` : text
}

export function formatCsv(rows: readonly (readonly CsvCell[])[], dialectName: CsvDialect): string {
  const dialect: Dialect = DIALECTS[dialectName]
  const lines = rows.map((row) => row.map((cell) => csvCell(cell, dialect)).join(dialect.separator))
  return (dialect.byteOrderMark ? '\uFEFF' : '') + lines.join(dialect.lineEnd)
}
