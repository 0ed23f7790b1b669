import type { Nodes, Parent, Root, RootContent } from 'mdast'

const asterisk = { type: 'text', value: '*' } as const

const isTextWith = (pattern: RegExp, node: RootContent | undefined) => node?.type === 'text' && pattern.test(node.value)

function restoreProducts(node: Nodes) {
  if (!('children' in node)) return
  const parent: Parent = node
  for (const child of parent.children) restoreProducts(child)
  parent.children = parent.children.flatMap((child, index, all): RootContent | RootContent[] => {
    const isProduct = isTextWith(/[\d)]$/, all[index - 1]) || isTextWith(/^\(?\d/, all[index + 1])
    return child.type === 'emphasis' && isProduct ? [asterisk, ...child.children, asterisk] : child
  })
}

/**
 * Keeps the asterisks of calculations. In "1000*0,21 y 1000*0,03", Markdown finds an emphasis between them, and would
 * show the factors as one number.
 */
export const multiplicationPlugin = () => (tree: Root) => restoreProducts(tree)
