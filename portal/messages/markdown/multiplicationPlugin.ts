import type { Nodes, Parent, Root, RootContent } from 'mdast'

const asterisk = { type: 'text', value: '*' } as const

const isTextMatching = (pattern: RegExp, node: RootContent | undefined) =>
  node?.type === 'text' && pattern.test(node.value)

function restoreAsterisks(node: Nodes) {
  if (!('children' in node)) return
  const parent: Parent = node
  for (const child of parent.children) restoreAsterisks(child)
  parent.children = parent.children.flatMap((child, index, all): RootContent | RootContent[] => {
    const isProduct = isTextMatching(/[\d)]$/, all[index - 1]) || isTextMatching(/^\(?\d/, all[index + 1])
    return child.type === 'emphasis' && isProduct ? [asterisk, ...child.children, asterisk] : child
  })
}

/**
 * Keeps the asterisks of calculations. In "1000*0,21 y 1000*0,03", Markdown would read them as emphasis and remove
 * them, and the first product would look like the number "10000,21".
 */
export const multiplicationPlugin = () => (tree: Root) => restoreAsterisks(tree)
