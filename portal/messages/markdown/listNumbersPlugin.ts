import type { Nodes, Root } from 'mdast'

function keepListNumbers(node: Nodes, source: string) {
  if (!('children' in node)) return
  for (const child of node.children) keepListNumbers(child, source)
  if (node.type !== 'list' || !node.ordered) return
  const numbers = node.children.map(({ position }) => Number.parseInt(source.slice(position?.start.offset), 10))
  // If all items have the same number, as in "1. 1. 1.", let Markdown count them.
  if (new Set(numbers).size === 1) return
  for (const [index, item] of node.children.entries()) item.data = { hProperties: { value: String(numbers[index]) } }
}

/**
 * Keeps the numbers of a list as the agent wrote them. Markdown counts up from the first one, and would show the rows
 * 3, 7 and 12 of a file as 3, 4 and 5.
 */
export const listNumbersPlugin = () => (tree: Root, file: unknown) => keepListNumbers(tree, String(file))
