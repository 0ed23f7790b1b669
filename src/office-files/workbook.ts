import { posix } from 'node:path'
import type { Element } from '@xmldom/xmldom'
import type { OfficeAction } from '../computer-contract.ts'
import { type Allowance, createAllowance } from './allowance.ts'
import type { Parts } from './archive.ts'
import { createRestyler } from './cell-styles.ts'
import { findAll, findChild, readXml, writeXml } from './xml.ts'

const MAX_CELLS = 200
const STYLES = 'xl/styles.xml'
const SHARED_STRINGS = 'xl/sharedStrings.xml'

type CellReading = { celda: string | null; valor: string | null; formula: string | null }
export type SheetReading = { hoja: string; celdas: CellReading[]; mas: boolean }

export function position(reference: string) {
  const [, letters = '', row] = reference.match(/^([A-Z]+)(\d+)$/) ?? []
  return { column: [...letters].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0), row: Number(row) }
}

function isWithin(range: string) {
  const [first = '', second = first] = range.split(':')
  const [from, to] = [position(first), position(second)]
  const between = (value: number, a: number, b: number) => value >= Math.min(a, b) && value <= Math.max(a, b)
  return (cell: Element) => {
    const { column, row } = position(cell.getAttribute('r') ?? '')
    return between(column, from.column, to.column) && between(row, from.row, to.row)
  }
}

const textWithin = (element: Element, { take }: Allowance) =>
  findAll(element, 't')
    .map((text) => take(text.textContent))
    .join('')

export const joinedText = (element: Element) => textWithin(element, createAllowance())

function readCell(cell: Element, sharedStrings: Element[], allowance: Allowance): CellReading {
  const stored = allowance.take(findChild(cell, 'v')?.textContent)
  const shared = stored ? sharedStrings[Number(stored)] : undefined
  const textOf = (element: Element) => textWithin(element, allowance)
  return {
    celda: allowance.take(cell.getAttribute('r')),
    valor: cell.getAttribute('t') === 's' ? (shared ? textOf(shared) : null) : (stored ?? textOf(cell)),
    formula: allowance.take(findChild(cell, 'f')?.textContent ?? null),
  }
}

/** The sheets that the action names, each with the part that holds it. */
export function selectSheets(parts: Parts, name: string | undefined) {
  const all = findAll(readXml(parts, 'xl/workbook.xml'), 'sheet')
  const sheets = all.filter((sheet) => name === undefined || sheet.getAttribute('name') === name)
  if (name !== undefined && sheets.length === 0) throw new Error('No encontramos esa hoja.')
  const relationships = findAll(readXml(parts, 'xl/_rels/workbook.xml.rels'), 'Relationship')
  const targets = new Map(relationships.map((link) => [link.getAttribute('Id'), link.getAttribute('Target')]))
  return sheets.flatMap((sheet) => {
    const target = targets.get(sheet.getAttribute('r:id')) ?? ''
    const part = target.startsWith('/') ? target.slice(1) : posix.join('xl', target)
    return parts.has(part) ? { hoja: sheet.getAttribute('name') ?? '', part } : []
  })
}

/** Reads the chosen cells; a change is written into `parts`. */
export function processWorkbook(parts: Parts, action: OfficeAction): SheetReading[] {
  const sheets = selectSheets(parts, action.hoja)
  if (action.accion === 'reemplazar_texto') {
    throw new Error('Los datos de la planilla se modifican desde su fuente, no reemplazando texto.')
  }
  const styles = action.accion === 'formato_office' && readXml(parts, STYLES)
  const restyle = styles && createRestyler(styles, action)
  const sharedStrings = parts.has(SHARED_STRINGS) ? findAll(readXml(parts, SHARED_STRINGS), 'si') : []
  const allowance = createAllowance()

  const reading = sheets.map(({ hoja, part }) => {
    const sheet = readXml(parts, part)
    const cells = findAll(sheet, 'c').filter(action.rango ? isWithin(action.rango) : () => true)
    if (restyle) {
      cells.forEach(restyle)
      writeXml(parts, part, sheet)
    }
    const celdas = cells.slice(0, MAX_CELLS).map((cell) => readCell(cell, sharedStrings, allowance))
    return { hoja: allowance.take(hoja), celdas, mas: cells.length > MAX_CELLS }
  })
  if (styles) writeXml(parts, STYLES, styles)
  return reading
}
