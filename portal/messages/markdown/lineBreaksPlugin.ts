import type { Html, Nodes, Parent, PhrasingContent, Root, RootContent } from 'mdast'

const BREAK_TAG = /<br\s*\/?>/i

const splitAtBreakTags = ({ value }: Html): PhrasingContent[] =>
  value
    .split(BREAK_TAG)
    .flatMap((text, index) => [
      ...(index ? [{ type: 'break' } as const] : []),
      ...(text ? [{ type: 'html', value: text } as const] : []),
    ])

function replaceBreakTags(node: Nodes) {
  if (!('children' in node)) return
  const parent: Parent = node
  for (const child of parent.children) replaceBreakTags(child)
  parent.children = parent.children.flatMap((child): RootContent[] =>
    child.type === 'html' ? splitAtBreakTags(child) : [child],
  )
}

/**
 * Turns `<br>` into a line break, since a table cell has no other way to begin a new line. All other HTML is shown as
 * text.
 */
export const lineBreaksPlugin = () => (tree: Root) => replaceBreakTags(tree)
