import type { Html, Nodes, Parent, PhrasingContent, Root, RootContent } from 'mdast'

const BREAK = /<br\s*\/?>/i

const withBreaks = ({ value }: Html): PhrasingContent[] =>
  value
    .split(BREAK)
    .flatMap((text, index) => [
      ...(index ? [{ type: 'break' } as const] : []),
      ...(text ? [{ type: 'html', value: text } as const] : []),
    ])

function breakLines(node: Nodes) {
  if (!('children' in node)) return
  const parent: Parent = node
  for (const child of parent.children) breakLines(child)
  parent.children = parent.children.flatMap((child): RootContent[] =>
    child.type === 'html' ? withBreaks(child) : [child],
  )
}

/**
 * Turns `<br>` into a line break, since a table cell has no other way to begin a new line. All other HTML is shown as
 * text.
 */
export const lineBreaksPlugin = () => (tree: Root) => breakLines(tree)
