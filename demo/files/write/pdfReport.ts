// Written without a PDF library, because such libraries return promises, and a chat script cannot wait for them.

const [LEFT, RIGHT] = [48, 547]
const ROW_HEIGHT = 20
const [HEADING_TOP, ROWS_END] = [728, 66]
const BLOCK_LINE = 13
const [BRAND, INK, MUTED, SOFT] = ['0.165 0.094 0.486', '0.06 0.06 0.07', '0.44 0.45 0.5', '0.953 0.957 0.969']

export type Report = {
  title: string
  subtitle: string
  /** Texts above the table, side by side, each with its heading. */
  blocks?: Array<[heading: string, ...lines: string[]]>
  /** `x` is the left edge of a column in points, or with `end` its right edge. The last column ends at the margin. */
  columns: Array<[heading: string, x: number, edge?: 'end']>
  /** The last row is the total, unless `withoutTotal` is set. */
  rows: string[][]
  withoutTotal?: boolean
  /** Lines below the table. */
  notes?: string[]
  /** `#rrggbb`. The brand's color if omitted. */
  color?: string
  footer?: string
}

/** Replaces characters that have another code in the standard fonts. */
const toFontCodes = (text: string) => text.replaceAll('…', '\x85').replaceAll('–', '\x96').replaceAll('—', '\x97')

function drawText(text: string, x: number, y: number, { size = 9.5, bold = false, color = INK } = {}): string {
  const latin = Buffer.from(toFontCodes(text), 'latin1').toString('hex')
  return `BT /${bold ? 'Bold' : 'Plain'} ${size} Tf ${color} rg ${x.toFixed(1)} ${y} Td <${latin}> Tj ET`
}

const drawBox = (color: string, ...measures: number[]) => `${color} rg ${measures.join(' ')} re f`

/**
 * Returns the width of an amount in Helvetica, plain or bold: digits and "$" are equally wide, punctuation and spaces
 * half as wide, and capitals wider.
 */
const measureAmountWidth = (text: string) =>
  9.5 * 0.278 * (text.length + text.replace(/[-.,\s]/g, '').length + text.replace(/[^A-Z]/g, '').length / 2)

/** Breaks the text into lines of at most `width` characters. */
export const wrapText = (text: string, width: number) =>
  text.match(new RegExp(String.raw`\S.{0,${width - 1}}(?=\s|$)|\S{${width}}`, 'g')) ?? []

const countBlockLines = ({ blocks = [] }: Report) => Math.max(0, ...blocks.map(({ length }) => length))

const headingPosition = (report: Report) =>
  HEADING_TOP - (countBlockLines(report) && (countBlockLines(report) + 1) * BLOCK_LINE)

const countRowsPerPage = (report: Report) => Math.floor((headingPosition(report) - 22 - ROWS_END) / ROW_HEIGHT)

const listRowsAndNotes = ({ rows, notes = [] }: Report) => [
  ...rows,
  ...(notes.length ? [[], ...notes.map((note) => [note])] : []),
]

function drawPage(report: Report, page: number): string {
  const { title, subtitle, blocks = [], columns, rows, withoutTotal, color, footer } = report
  const accent = color
    ? [...Buffer.from(color.slice(1), 'hex')].map((part) => (part / 255).toFixed(3)).join(' ')
    : BRAND
  const drawRow = (cells: string[], y: number, look: object) =>
    cells.map((text, index) => {
      const [, x = LEFT, edge] =
        index === columns.length - 1 ? (['', RIGHT - 8, 'end'] as const) : (columns[index] ?? [])
      return drawText(text, edge ? x - measureAmountWidth(text) : x, y, look)
    })
  const [heading, perPage] = [headingPosition(report), countRowsPerPage(report)]
  const from = page * perPage
  return [
    drawBox(accent, 0, 834, 595, 8),
    drawText(title, LEFT, 782, { size: Math.min(20, (RIGHT - LEFT) / (0.57 * title.length)), bold: true }),
    drawText(subtitle, LEFT, 762, { color: MUTED }),
    ...blocks.flatMap((lines, block) =>
      lines.map((text, index) =>
        drawText(text, LEFT + (block * (RIGHT - LEFT)) / blocks.length, 734 - index * BLOCK_LINE, {
          size: index ? 9 : 9.5,
          bold: !index,
        }),
      ),
    ),
    ...drawRow(
      columns.map(([name]) => name),
      heading,
      { bold: true, color: accent },
    ),
    ...listRowsAndNotes(report)
      .slice(from, from + perPage)
      .flatMap((cells, index) => {
        const y = heading - 22 - index * ROW_HEIGHT
        return [
          index % 2 || from + index >= rows.length ? '' : drawBox(SOFT, LEFT, y - 6.5, RIGHT - LEFT, ROW_HEIGHT),
          ...drawRow(cells, y, { bold: !withoutTotal && from + index === rows.length - 1 }),
        ]
      }),
    ...(footer ? [drawText(footer, LEFT, 54, { size: 8, color: MUTED })] : []),
  ].join('\n')
}

const createPages = (report: Report) =>
  Array.from({ length: Math.ceil(listRowsAndNotes(report).length / countRowsPerPage(report)) || 1 }, (_, page) =>
    drawPage(report, page),
  )

/** Returns a PDF of all reports. Each table takes as many A4 pages as it needs. */
export function writePdfReport(...reports: Report[]): Uint8Array {
  const pages = reports.flatMap(createPages)
  const count = pages.length
  const drawPageNumber = (page: number) => drawText(`Hoja ${page + 1} de ${count}`, LEFT, 40, { size: 8, color: MUTED })
  const contents = pages.map((content, page) => `${content}\n${drawPageNumber(page)}`)
  const fontObject = (name: string) => `<< /Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding >>`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${count} /Kids [${contents.map((_, page) => `${5 + 2 * page} 0 R`).join(' ')}] >>`,
    fontObject('Helvetica'),
    fontObject('Helvetica-Bold'),
    ...contents.flatMap((content, page) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /Plain 3 0 R /Bold 4 0 R >> >> /Contents ${6 + 2 * page} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.4\n'
  let index = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  for (const [at, object] of objects.entries()) {
    index += `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
  }
  return Buffer.from(
    `${file}${index}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`,
  )
}
