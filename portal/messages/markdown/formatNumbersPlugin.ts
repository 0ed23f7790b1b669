import type { Nodes, Root, Table } from 'mdast'

const CURRENCY = String.raw`(?:[A-Z]{0,3}\$|U\$S|€|S/|Bs\.?|Gs\.?|ARS|USD|EUR|BRL|MXN|COP|CLP|PEN|UYU|PYG|BOB|CAD)`
const NUMBER_OR_AMOUNT = new RegExp(
  String.raw`^[(+−-]?\s?${CURRENCY}?\s?[+−-]?\d[\d.,]*\s?(?:%|M|k|días?|days?|dias?|${CURRENCY})?\)?$`,
)
const NO_VALUE = /^[—–-]?$/
const SPACE_IN_AMOUNT = new RegExp(String.raw`(${CURRENCY}) (?=[−-]?\d)|(\d) (?=%)`, 'g')

function plainTextOf(node: Nodes): string {
  if ('children' in node) return node.children.map(plainTextOf).join('')
  return 'value' in node ? node.value : ''
}

/** Whether the cells of a column contain only numbers, such as amounts or percentages. */
export function areNumeric(cells: string[]): boolean {
  const values = cells.map((cell) => cell.trim()).filter((value) => !NO_VALUE.test(value))
  return values.length > 0 && values.every((value) => NUMBER_OR_AMOUNT.test(value))
}

const isNumericColumn = (table: Table, column: number) =>
  areNumeric(
    table.children
      .slice(1)
      .flatMap((row) => row.children[column] ?? [])
      .map(plainTextOf),
  )

function formatNumbers(node: Nodes) {
  if (node.type === 'table') {
    // A row shows only as many cells as `align` has entries. So if a row has more cells than the header, add an entry
    // for each of these cells. Empty cells at the end of a row can be omitted.
    const [header, ...rows] = node.children.map((row) => row.children)
    const lengths = rows.map((cells) => cells.findLastIndex((cell) => cell.children.length > 0) + 1)
    const columns = Math.max(header?.length ?? 0, ...lengths)
    node.align = Array.from(
      { length: columns },
      (_, column) => node.align?.[column] ?? (isNumericColumn(node, column) ? 'right' : null),
    )
  }
  if (node.type === 'text') node.value = node.value.replace(SPACE_IN_AMOUNT, '$1$2\u00a0')
  if ('children' in node) for (const child of node.children) formatNumbers(child)
}

/**
 * Right-aligns columns of numbers, unless the table sets another alignment, and prevents line breaks inside amounts.
 */
export const formatNumbersPlugin = () => (tree: Root) => formatNumbers(tree)
