import type { Document, Element } from '@xmldom/xmldom'
import type { CellStyle } from '#core/api/fileRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { currentLocale } from '#locale/regions.ts'
import { findChild, findDescendants, listChildElements } from '../../../src/office-files/xml.ts'

/** The usual number formats that a workbook can use by id without defining them. `d` stands for any date. */
const BUILT_IN: Record<string, string> = {
  1: '0',
  2: '0.00',
  3: '#,##0',
  4: '#,##0.00',
  9: '0%',
  10: '0.00%',
  14: 'd',
  15: 'd',
  16: 'd',
  17: 'd',
  22: 'd',
  39: '#,##0.00',
  40: '#,##0.00',
  44: '$#,##0.00',
}

/** Returns a function that formats numbers as days, percentages or amounts. Any other format shows the plain number. */
function createNumberFormatter(code = ''): (value: number) => string {
  const [positive = ''] = code.split(';')
  const pattern = positive.replace(/"[^"]*"|\[[^\]]*\]|\\./g, '')
  if (/[dy]/i.test(pattern)) return (value) => formatDate(addDays('1899-12-30', Math.floor(value)))
  const decimals = /\.(0+)/.exec(pattern)?.[1]?.length ?? 0
  const format = new Intl.NumberFormat(currentLocale(), {
    style: pattern.includes('%') ? 'percent' : 'decimal',
    useGrouping: pattern.includes(','),
    minimumFractionDigits: decimals,
    maximumFractionDigits: pattern.includes('0') ? decimals : 10,
  })
  const symbol = /\[\$([^\]-]*)/.exec(positive)?.[1] ?? /[A-Z]*\$|€|USD/.exec(positive)?.[0]
  return (value) => (symbol ? `${symbol} ` : '') + format.format(value)
}

/** Returns the color that the child element names, or undefined if it comes from the workbook's theme. */
const readColor = (parent: Element | undefined, childName = 'color') =>
  (parent && findChild(parent, childName)?.getAttribute('rgb')?.slice(-6)) || undefined

/** Returns the cell formats by the style number that a cell refers to. */
export function readCellFormats(styles: Document) {
  const readList = (name: string) => findDescendants(styles, name).flatMap(listChildElements)
  const [fonts, fills, borders] = [readList('fonts'), readList('fills'), readList('borders')]
  const codes = new Map(
    readList('numFmts').map((entry) => [entry.getAttribute('numFmtId'), entry.getAttribute('formatCode')]),
  )

  return readList('cellXfs').map((format) => {
    const findFormat = (entries: Element[], id: string, child: string) => {
      const entry = entries[Number(format.getAttribute(id))]
      return entry && findChild(entry, child)
    }
    const findFontFlag = (name: string) => findFormat(fonts, 'fontId', name)
    const isOn = (name: string) =>
      findFontFlag(name) && !/^(0|false|none)$/.test(findFontFlag(name)?.getAttribute('val') ?? '')
    const readBorder = (side: string) => {
      const line = findFormat(borders, 'borderId', side)
      return line?.getAttribute('style') ? (readColor(line) ?? '000000') : undefined
    }
    const readAlignment = (name: string) => findChild(format, 'alignment')?.getAttribute(name)
    const bg = readColor(findFormat(fills, 'fillId', 'patternFill'), 'fgColor')
    const c = readColor(fonts[Number(format.getAttribute('fontId'))])
    const style: CellStyle = {
      b: isOn('b'),
      i: isOn('i'),
      u: isOn('u'),
      // If the fill color was left out, leave out a white text color too. Otherwise the text would be unreadable.
      c: c === 'FFFFFF' && !bg ? undefined : c,
      bg,
      sz: Number(findFontFlag('sz')?.getAttribute('val')) || undefined,
      h: (['left', 'center', 'right'] as const).find((side) => side === readAlignment('horizontal')),
      v: readAlignment('vertical') === 'center' ? 'middle' : readAlignment('vertical') === 'top' ? 'top' : undefined,
      w: /^(1|true)$/.test(readAlignment('wrapText') ?? '') || undefined,
      br: readBorder('right'),
      bb: readBorder('bottom'),
      bl: readBorder('left'),
      bt: readBorder('top'),
    }
    const id = format.getAttribute('numFmtId') ?? ''
    return { style, format: createNumberFormatter(codes.get(id) ?? BUILT_IN[id]) }
  })
}
