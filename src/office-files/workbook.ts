import { posix } from 'node:path'
import type { Element } from '@xmldom/xmldom'
import type { OfficeAction } from '../computer-contract.ts'
import { createTextAllowance, type TextAllowance } from './allowance.ts'
import type { Parts } from './archive.ts'
import { createFontChanger } from './cell-styles.ts'
import { findChild, findDescendants, readText, readXml, writeXml } from './xml.ts'
import { createAttributeAccessor, findElements, parseFragments, type Tag } from './xml-text.ts'

const MAX_CELLS = 200
const STYLES = 'xl/styles.xml'
const SHARED_STRINGS = 'xl/sharedStrings.xml'
const REFERENCE = createAttributeAccessor('r')

type CellReading = { celda: string | null; valor: string | null; formula: string | null }
export type SheetReading = { hoja: string; celdas: CellReading[]; mas: boolean }

export function parseCellReference(reference: string) {
  const [, letters = '', row] = reference.match(/^([A-Z]+)(\d+)$/) ?? []
  return { column: [...letters].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0), row: Number(row) }
}

function createCellRangeFilter(range: string) {
  const [first = '', second = first] = range.split(':')
  const [from, to] = [parseCellReference(first), parseCellReference(second)]
  const between = (value: number, a: number, b: number) => value >= Math.min(a, b) && value <= Math.max(a, b)
  return (reference: string) => {
    const { column, row } = parseCellReference(reference)
    return between(column, from.column, to.column) && between(row, from.row, to.row)
  }
}

const readTexts = (element: Element, { take }: TextAllowance) =>
  findDescendants(element, 't')
    .map((text) => take(text.textContent))
    .join('')

/** Returns the text of an element, which Office may have split into several formatted pieces. */
export const readTextContent = (element: Element) => readTexts(element, createTextAllowance())

type SharedStringLookup = (index: string) => Element | undefined

function readCell(cell: Element, sharedString: SharedStringLookup, allowance: TextAllowance): CellReading {
  const stored = allowance.take(findChild(cell, 'v')?.textContent)
  const textOf = (element: Element | undefined) => (element ? readTexts(element, allowance) : null)
  const isShared = cell.getAttribute('t') === 's'
  return {
    celda: allowance.take(cell.getAttribute('r')),
    valor: isShared ? textOf(stored ? sharedString(stored) : undefined) : (stored ?? textOf(cell)),
    formula: allowance.take(findChild(cell, 'f')?.textContent ?? null),
  }
}

/** Returns the sheet with this name, or all sheets if `name` is undefined, each with the name of its part. */
export function selectSheets(parts: Parts, name: string | undefined) {
  const all = findDescendants(readXml(parts, 'xl/workbook.xml'), 'sheet')
  const sheets = all.filter((sheet) => name === undefined || sheet.getAttribute('name') === name)
  if (name !== undefined && sheets.length === 0) throw new Error('No encontramos esa hoja.')
  const relationships = findDescendants(readXml(parts, 'xl/_rels/workbook.xml.rels'), 'Relationship')
  const targets = new Map(relationships.map((link) => [link.getAttribute('Id'), link.getAttribute('Target')]))
  return sheets.flatMap((sheet) => {
    const target = targets.get(sheet.getAttribute('r:id')) ?? ''
    const part = target.startsWith('/') ? target.slice(1) : posix.join('xl', target)
    return parts.has(part) ? { hoja: sheet.getAttribute('name') ?? '', part } : []
  })
}

function createSharedStringLookup(parts: Parts): SharedStringLookup {
  const xml = parts.has(SHARED_STRINGS) ? readText(parts, SHARED_STRINGS) : ''
  const sources = Array.from(findElements('si', xml), ({ tag, end }) => xml.slice(tag.start, end))
  return (index: string) => {
    const source = sources[Number(index)]
    return source === undefined ? undefined : parseFragments(xml, [source])[0]
  }
}

/** Finds the chosen cells in the text of a sheet. With a `fontChanger`, `changed` is the text with their new font. */
function findAndRestyleCells(
  xml: string,
  isChosen: (reference: string) => boolean,
  fontChanger?: ReturnType<typeof createFontChanger>,
) {
  const listed: string[] = []
  const changed: string[] = []
  let count = 0
  let copied = 0
  let lastRow: Tag | undefined

  function rewrite({ name, start, end }: Tag, attributes: string) {
    changed.push(xml.slice(copied, start), `<${name}${attributes}>`)
    copied = end
  }

  for (const { tag, parent: row, end } of findElements('c', xml)) {
    if (!isChosen(REFERENCE.read(tag.attributes) ?? '')) continue
    count += 1
    if (count <= MAX_CELLS) listed.push(xml.slice(tag.start, end))
    if (!fontChanger) continue
    if (row && row !== lastRow) rewrite(row, fontChanger.growRow(row.attributes))
    rewrite(tag, fontChanger.changeFont(tag.attributes))
    lastRow = row
  }
  return { cells: parseFragments(xml, listed), mas: count > MAX_CELLS, changed: changed.join('') + xml.slice(copied) }
}

/** Returns the cells that the action names. If the action formats them, writes their new font into `parts`. */
export function processWorkbook(parts: Parts, action: OfficeAction): SheetReading[] {
  const sheets = selectSheets(parts, action.hoja)
  if (action.accion === 'reemplazar_texto') {
    throw new Error('Los datos de la planilla se modifican desde su fuente, no reemplazando texto.')
  }
  const styles = action.accion === 'formato_office' && readXml(parts, STYLES)
  const fontChanger = styles ? createFontChanger(styles, action) : undefined
  const sharedString = createSharedStringLookup(parts)
  const isChosen = action.rango ? createCellRangeFilter(action.rango) : () => true
  const allowance = createTextAllowance()

  const reading = sheets.map(({ hoja, part }) => {
    const { cells, mas, changed } = findAndRestyleCells(readText(parts, part), isChosen, fontChanger)
    if (fontChanger) parts.set(part, Buffer.from(changed))
    const celdas = cells.map((cell) => readCell(cell, sharedString, allowance))
    return { hoja: allowance.take(hoja), celdas, mas }
  })
  if (styles) writeXml(parts, STYLES, styles)
  return reading
}
