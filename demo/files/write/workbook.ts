import { daysBetween } from '#locale/calendar.ts'
import { columnLetters } from '#messages/files/sheetGrid.ts'
import { escapeXml, RELATIONSHIPS, schemaUrl, zipOfficeFile } from './officePackage.ts'

const XMLNS = `xmlns="${schemaUrl('spreadsheetml')}"`

const fontXml = (size: number, more = '', color = '1F1F1F') =>
  `<font>${more}<sz val="${size}"/><color rgb="FF${color}"/><name val="Calibri"/></font>`
const fillXml = (color: string) =>
  `<fill><patternFill patternType="solid"><fgColor rgb="FF${color}"/></patternFill></fill>`

/**
 * The looks of a row. Each cell style combines a look with a kind of value, and has the index `KINDS.length * look +
 * kind`.
 */
const LOOKS = [
  { name: 'plain', ids: 'fontId="0" fillId="0" borderId="0"' },
  { name: 'title', ids: 'fontId="1" fillId="0" borderId="0"' },
  { name: 'subtitle', ids: 'fontId="0" fillId="0" borderId="0"' },
  { name: 'heading', ids: 'fontId="2" fillId="2" borderId="0"' },
  { name: 'total', ids: 'fontId="3" fillId="3" borderId="1"' },
] as const
const KINDS = [
  { name: 'text', format: 0, align: 'left' },
  { name: 'day', format: 14, align: 'left' },
  { name: 'count', format: 3, align: 'right' },
  { name: 'cents', format: 4, align: 'right' },
  { name: 'number', format: 0, align: 'right' },
] as const

const STYLES = `<styleSheet ${XMLNS}>
<fonts>${fontXml(11)}${fontXml(15, '<b/>', '2A187C')}${fontXml(11, '<b/>', 'FFFFFF')}${fontXml(11, '<b/>')}</fonts>
<fills><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill>${fillXml('2A187C')}${fillXml('EAE7F9')}</fills>
<borders><border/><border><top style="thin"><color rgb="FF2A187C"/></top></border></borders>
<cellStyleXfs><xf/></cellStyleXfs>
<cellXfs>${LOOKS.flatMap(({ ids }) => KINDS.map(({ format, align }) => `<xf numFmtId="${format}" ${ids} xfId="0" applyNumberFormat="1" applyAlignment="1"><alignment horizontal="${align}" vertical="center"/></xf>`)).join('')}</cellXfs>
</styleSheet>`

type Value = string | number
export type Sheet = {
  name: string
  /** If omitted, the sheet begins with its headings, as a file for an import must. */
  title?: string
  subtitle?: string
  columns: Array<[heading: string, letters: number, kind: (typeof KINDS)[number]['name']]>
  rows: Value[][]
  /** For rows that cannot be added up. */
  withoutTotal?: boolean
}

function sheetXml({ title, subtitle, columns, rows, withoutTotal }: Sheet): string {
  const kindOf = (column: number) => columns[column]?.[2]
  const headRow = [title, subtitle].filter(Boolean).length + 1
  const lastRow = headRow + rows.length

  function rowXml(number: number, styleName: (typeof LOOKS)[number]['name'], values: Value[], height?: number) {
    const cells = values.map((value, column) => {
      const [kind, letters] = [kindOf(column), columnLetters(column)]
      const style =
        KINDS.length * LOOKS.findIndex(({ name }) => name === styleName) + KINDS.findIndex(({ name }) => name === kind)
      const attributes = `r="${letters}${number}" s="${style}"`
      // Leave the cell empty. With an empty text in it, adding cells with "+" would fail.
      if (value === '') return `<c ${attributes}/>`
      // Spreadsheets count the days from 30 December 1899.
      if (kind === 'day' && styleName === 'plain')
        return `<c ${attributes}><v>${daysBetween('1899-12-30', `${value}`)}</v></c>`
      if (typeof value === 'string') return `<c ${attributes} t="inlineStr"><is><t>${escapeXml(value)}</t></is></c>`
      const formula =
        styleName === 'total' && rows.length ? `<f>SUM(${letters}${headRow + 1}:${letters}${lastRow})</f>` : ''
      return `<c ${attributes}>${formula}<v>${kind === 'cents' ? value / 100 : value}</v></c>`
    })
    return `<row r="${number}"${height ? ` ht="${height}" customHeight="1"` : ''}>${cells.join('')}</row>`
  }

  const totals = columns.map<Value>(([, , kind], column) =>
    kind === 'count' || kind === 'cents' ? rows.reduce((sum, values) => sum + Number(values[column]), 0) : '',
  )
  return `<worksheet ${XMLNS}>
<sheetViews><sheetView workbookViewId="0"><pane xSplit="1" ySplit="${headRow}" topLeftCell="B${headRow + 1}" activePane="bottomRight" state="frozen"/></sheetView></sheetViews>
<cols>${columns.map(([, letters], index) => `<col min="${index + 1}" max="${index + 1}" width="${letters}" customWidth="1"/>`).join('')}</cols>
<sheetData>${title ? rowXml(1, 'title', [title], 27) : ''}${subtitle ? rowXml(2, 'subtitle', [subtitle]) : ''}${rowXml(
    headRow,
    'heading',
    columns.map(([heading]) => heading),
    18,
  )}${rows.map((values, index) => rowXml(headRow + 1 + index, 'plain', values)).join('')}${withoutTotal ? '' : rowXml(lastRow + 1, 'total', totals.with(0, 'Total'))}</sheetData>
${title ? `<mergeCells><mergeCell ref="A1:${columnLetters(columns.length - 1)}1"/></mergeCells>` : ''}
</worksheet>`
}

/** Returns a workbook. Each sheet has a frozen heading and a row of totals. */
export function writeWorkbook(sheets: Sheet[]): Uint8Array {
  const parts = sheets.map((sheet, index) => ({
    name: `xl/worksheets/sheet${index + 1}.xml`,
    type: 'spreadsheetml.worksheet',
    xml: sheetXml(sheet),
  }))
  const entries = sheets.map(
    ({ name }, index) => `<sheet name="${escapeXml(name)}" sheetId="${index + 1}" r:id="rId${index + 2}"/>`,
  )
  return zipOfficeFile(
    {
      name: 'xl/workbook.xml',
      type: 'spreadsheetml.sheet.main',
      xml: `<workbook ${XMLNS} xmlns:r="${RELATIONSHIPS}"><bookViews><workbookView/></bookViews><sheets>${entries.join('')}</sheets></workbook>`,
      links: [['styles', 'xl/styles.xml'], ...parts.map(({ name }): [string, string] => ['worksheet', name])],
    },
    { name: 'xl/styles.xml', type: 'spreadsheetml.styles', xml: STYLES },
    ...parts,
  )
}
