import type { Document, Element } from '@xmldom/xmldom'
import type { MergedRange, SheetCell, SheetData, SheetRow, SpreadsheetData } from '#core/api/fileRecords.ts'
import type { Parts } from '../../../src/office-files/archive.ts'
import { parseCellReference, readTextContent, selectSheets } from '../../../src/office-files/workbook.ts'
import { findChild, findDescendants, listChildElements, readXml } from '../../../src/office-files/xml.ts'
import { readCellFormats } from './cellFormats.ts'

const MAX_ROWS = 500
const MAX_COLUMNS = 100
const DEFAULT_WIDTH = 64

const readNumberAttribute = (element: Element | undefined, name: string) => Number(element?.getAttribute(name) ?? 0)
const isHidden = (element: Element) => /^(1|true)$/.test(element.getAttribute('hidden') ?? '')

function readSheet(nombre: string, xml: Document, readCell: (cell: Element) => SheetCell): SheetData {
  const rows = findDescendants(xml, 'row')
  const filas = rows.slice(0, MAX_ROWS).map((row, index): SheetRow => {
    const c: SheetCell[] = []
    for (const cell of listChildElements(row)) {
      const column = parseCellReference(cell.getAttribute('r') ?? '').column || c.length + 1
      if (column <= MAX_COLUMNS) c[column - 1] = readCell(cell)
    }
    const h = isHidden(row) ? 0 : Math.round((readNumberAttribute(row, 'ht') * 4) / 3) || undefined
    return { r: readNumberAttribute(row, 'r') || index + 1, h, c }
  })
  const columns = findDescendants(xml, 'col')
  const anchos = Array.from({ length: Math.max(0, ...filas.map(({ c }) => c.length)) }, (_, index) => {
    const column = columns.find(
      (each) => readNumberAttribute(each, 'min') <= index + 1 && index + 1 <= readNumberAttribute(each, 'max'),
    )
    return column && isHidden(column) ? 0 : Math.round(readNumberAttribute(column, 'width') * 7) || DEFAULT_WIDTH
  })
  const combinadas = findDescendants(xml, 'mergeCell').map((merge): MergedRange => {
    const [first = '', last = first] = (merge.getAttribute('ref') ?? '').split(':')
    const [from, to] = [parseCellReference(first), parseCellReference(last)]
    return [from.row, from.column - 1, to.row, to.column - 1]
  })
  const pane = findDescendants(xml, 'pane').find((each) => each.getAttribute('state')?.startsWith('frozen'))
  return {
    nombre,
    anchos,
    filas,
    combinadas,
    congeladas: { filas: readNumberAttribute(pane, 'ySplit'), columnas: readNumberAttribute(pane, 'xSplit') },
    cuadricula: !/^(0|false)$/.test(findDescendants(xml, 'sheetView')[0]?.getAttribute('showGridLines') ?? ''),
    total: { filas: readNumberAttribute(rows.at(-1), 'r') || rows.length, columnas: anchos.length },
  }
}

export function readWorkbook(parts: Parts): SpreadsheetData {
  const readOptionalPart = (name: string) => (parts.has(name) ? [readXml(parts, name)] : [])
  const formats = readOptionalPart('xl/styles.xml').flatMap(readCellFormats)
  const shared = readOptionalPart('xl/sharedStrings.xml').flatMap((xml) =>
    findDescendants(xml, 'si').map(readTextContent),
  )

  function readCell(cell: Element): SheetCell {
    const [s, type, value] = [
      readNumberAttribute(cell, 's'),
      cell.getAttribute('t') ?? 'n',
      findChild(cell, 'v')?.textContent,
    ]
    if (!value) return { t: readTextContent(cell), s }
    if (type === 'n') return { t: formats[s]?.format(Number(value)) ?? value, s, n: true }
    if (type === 'b') return { t: value === '1' ? 'VERDADERO' : 'FALSO', s }
    return { t: type === 's' ? (shared[Number(value)] ?? '') : value, s }
  }
  return {
    hojas: selectSheets(parts, undefined).map(({ hoja, part }) => readSheet(hoja, readXml(parts, part), readCell)),
    estilos: formats.map(({ style }) => style),
  }
}
