import type { Document, Element } from '@xmldom/xmldom'
import type { MergedRange, SheetCell, SheetData, SheetRow, SpreadsheetData } from '#core/api/fileRecords.ts'
import type { Parts } from '../../../src/office-files/archive.ts'
import { parseCellReference, readTextContent, selectSheets } from '../../../src/office-files/workbook.ts'
import { childrenOf, findAll, findChild, readXml } from '../../../src/office-files/xml.ts'
import { readCellFormats } from './cellFormats.ts'

const MAX_ROWS = 500
const MAX_COLUMNS = 100
const DEFAULT_WIDTH = 64

const numberAttribute = (element: Element | undefined, name: string) => Number(element?.getAttribute(name) ?? 0)
const isHidden = (element: Element) => /^(1|true)$/.test(element.getAttribute('hidden') ?? '')

function readSheet(nombre: string, xml: Document, readCell: (cell: Element) => SheetCell): SheetData {
  const rows = findAll(xml, 'row')
  const filas = rows.slice(0, MAX_ROWS).map((row, index): SheetRow => {
    const c: SheetCell[] = []
    for (const cell of childrenOf(row)) {
      const column = parseCellReference(cell.getAttribute('r') ?? '').column || c.length + 1
      if (column <= MAX_COLUMNS) c[column - 1] = readCell(cell)
    }
    const h = isHidden(row) ? 0 : Math.round((numberAttribute(row, 'ht') * 4) / 3) || undefined
    return { r: numberAttribute(row, 'r') || index + 1, h, c }
  })
  const columns = findAll(xml, 'col')
  const anchos = Array.from({ length: Math.max(0, ...filas.map(({ c }) => c.length)) }, (_, index) => {
    const column = columns.find(
      (each) => numberAttribute(each, 'min') <= index + 1 && index + 1 <= numberAttribute(each, 'max'),
    )
    return column && isHidden(column) ? 0 : Math.round(numberAttribute(column, 'width') * 7) || DEFAULT_WIDTH
  })
  const combinadas = findAll(xml, 'mergeCell').map((merge): MergedRange => {
    const [first = '', last = first] = (merge.getAttribute('ref') ?? '').split(':')
    const [from, to] = [parseCellReference(first), parseCellReference(last)]
    return [from.row, from.column - 1, to.row, to.column - 1]
  })
  const pane = findAll(xml, 'pane').find((each) => each.getAttribute('state')?.startsWith('frozen'))
  return {
    nombre,
    anchos,
    filas,
    combinadas,
    congeladas: { filas: numberAttribute(pane, 'ySplit'), columnas: numberAttribute(pane, 'xSplit') },
    cuadricula: !/^(0|false)$/.test(findAll(xml, 'sheetView')[0]?.getAttribute('showGridLines') ?? ''),
    total: { filas: numberAttribute(rows.at(-1), 'r') || rows.length, columnas: anchos.length },
  }
}

export function readWorkbook(parts: Parts): SpreadsheetData {
  const readOptionalPart = (name: string) => (parts.has(name) ? [readXml(parts, name)] : [])
  const formats = readOptionalPart('xl/styles.xml').flatMap(readCellFormats)
  const shared = readOptionalPart('xl/sharedStrings.xml').flatMap((xml) => findAll(xml, 'si').map(readTextContent))

  function readCell(cell: Element): SheetCell {
    const [s, type, value] = [
      numberAttribute(cell, 's'),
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
