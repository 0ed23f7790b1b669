/*
 * Changes the Markdown tree in place in one recursive walk. At a table, the body cells of each
 * column without an alignment are reduced to plain text and tested against `FIGURE`. At a text
 * node, the spaces inside amounts are replaced.
 */
import type { Nodes, Root, Table } from 'mdast'

const CURRENCY = String.raw`(?:[A-Z]{0,3}\$|U\$S|€|S/|Bs\.?|Gs\.?|ARS|USD|EUR|BRL|MXN|COP|CLP|PEN|UYU|PYG|BOB|CAD)`
const FIGURE = new RegExp(
  String.raw`^[(+−-]?\s?${CURRENCY}?\s?[+−-]?\d[\d.,]*\s?(?:%|M|k|días?|days?|dias?|${CURRENCY})?\)?$`,
)
const NO_VALUE = /^[—–-]?$/
const SPACE_IN_FIGURE = new RegExp(String.raw`(${CURRENCY}) (?=[−-]?\d)|(\d) (?=%)`, 'g')

function textOf(node: Nodes): string {
  if ('children' in node) return node.children.map(textOf).join('')
  return 'value' in node ? node.value : ''
}

/** Whether the cells of a column contain only figures. */
export function areFigures(cells: string[]): boolean {
  // Empty cells and single dashes do not count, so "$ 5" and "—" make a column of figures, but
  // dashes alone do not.
  const values = cells.map((cell) => cell.trim()).filter((value) => !NO_VALUE.test(value))
  return values.length > 0 && values.every((value) => FIGURE.test(value))
}

const holdsFigures = (table: Table, column: number) =>
  areFigures(
    table.children
      .slice(1)
      .flatMap((row) => row.children[column] ?? [])
      .map(textOf),
  )

function setFigures(node: Nodes) {
  if (node.type === 'table') {
    node.align = node.align?.map((align, column) => align ?? (holdsFigures(node, column) ? 'right' : null))
  }
  // Only one of the two groups matches, and the other inserts nothing: in "71 %" the match is "1
  // ", which becomes "1" and a no-break space.
  if (node.type === 'text') node.value = node.value.replace(SPACE_IN_FIGURE, '$1$2\u00a0')
  if ('children' in node) for (const child of node.children) setFigures(child)
}

/**
 * Right-aligns columns of figures, unless the table sets another alignment, and prevents line breaks inside amounts.
 */
export const figuresPlugin = () => (tree: Root) => setFigures(tree)
