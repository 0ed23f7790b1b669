import type { Html, Nodes, Parent, PhrasingContent, Root, RootContent, Text } from 'mdast'

const LINE_BREAKS = { html: /<br\s*\/?>/i, text: /\n/ }

const splitAtLineBreaks = ({ type, value }: Html | Text): PhrasingContent[] =>
  value
    .split(LINE_BREAKS[type])
    .flatMap((text, index) => [
      ...(index ? [{ type: 'break' } as const] : []),
      ...(text ? [{ type, value: text }] : []),
    ])

function replaceLineBreaks(node: Nodes) {
  if (!('children' in node)) return
  const parent: Parent = node
  for (const [index, child] of parent.children.entries()) {
    replaceLineBreaks(child)
    // If a line ends with `<br>`, remove the line break that follows. Otherwise there would be an empty line.
    const previous = parent.children[index - 1]
    const followsTag = previous?.type === 'html' && LINE_BREAKS.html.test(previous.value)
    if (child.type === 'text' && followsTag) child.value = child.value.replace(/^\n/, '')
  }
  parent.children = parent.children.flatMap((child): RootContent[] =>
    child.type === 'html' || child.type === 'text' ? splitAtLineBreaks(child) : [child],
  )
}

/**
 * Keeps single line breaks, such as those of an address, where Markdown would join the lines. Also turns `<br>` into a
 * line break, since a table cell has no other way to begin a new line. All other HTML is shown as text.
 */
export const lineBreaksPlugin = () => (tree: Root) => replaceLineBreaks(tree)
