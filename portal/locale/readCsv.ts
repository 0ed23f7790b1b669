import Papa from 'papaparse'

/** Spreadsheets save text as UTF-8, as UTF-16 with a byte-order mark, or in the Western code page of Windows. */
export function decodeText(bytes: Uint8Array): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** Judged by the heading alone: in the rows, decimal commas outnumber semicolons. */
function separatorOf(text: string): string {
  const heading = text.replace(/"[^"]*"/g, '').match(/[^\r\n]+/)?.[0] ?? ''
  const count = (separator: string) => heading.split(separator).length
  return [';', '\t', ',', '|'].reduce((best, separator) => (count(separator) > count(best) ? separator : best))
}

/** The rows of a file as texts, without its empty lines. */
export function readCsv(content: string | Uint8Array, separator?: string): string[][] {
  const text = typeof content === 'string' ? content : decodeText(content)
  return Papa.parse<string[]>(text, { delimiter: separator ?? separatorOf(text), skipEmptyLines: 'greedy' }).data
}
