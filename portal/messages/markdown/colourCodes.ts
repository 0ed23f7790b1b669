import type { Nodes, Parent, PhrasingContent, Root } from 'mdast'

const FULL_CODE = /^#(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i
const CODE_IN_TEXT = /(?<![\p{L}\d_#-])(#(?:[\da-f]{8}|[\da-f]{6}))(?![\da-f])/iu

/**
 * Matches the number of an order or an invoice, such as #1234, which must not become a color chip. Grays such as #333
 * and #000000 count as colors.
 */
const PLAIN_NUMBER = /^#(?!(\d\d?)\1\1$)\d+$/

export const isColourCode = (text: string) => FULL_CODE.test(text) && !PLAIN_NUMBER.test(text)

export function isLightColour(code: string): boolean {
  const digits = code.slice(1)
  const full = digits.length <= 4 ? digits.replace(/./g, '$&$&') : digits
  const channel = (start: number) => Number.parseInt(full.slice(start, start + 2), 16)
  return (0.2126 * channel(0) + 0.7152 * channel(2) + 0.0722 * channel(4)) / 255 > 0.62
}

/**
 * Splits a text, so that each color code becomes a separate node. Because the pattern contains a group, `split` returns
 * the color codes at the odd indexes.
 */
function splitAtColourCodes(text: string): PhrasingContent[] {
  return text
    .split(CODE_IN_TEXT)
    .map((value, index) => ({
      type: 'text' as const,
      value,
      data: index % 2 ? { hName: 'span', hProperties: { 'data-hex': value } } : undefined,
    }))
    .filter(({ value }) => value)
}

function markColourCodes(node: Nodes) {
  if (!('children' in node) || node.type === 'link' || node.type === 'linkReference') return
  const parent: Parent = node
  for (const child of parent.children) markColourCodes(child)
  parent.children = parent.children.flatMap((child) =>
    child.type === 'text' && child.value.includes('#') ? splitAtColourCodes(child.value) : child,
  )
}

/** Marks the color codes in an answer, such as #1A2B3C, so that each is shown as a `ColourChip`. */
export const hexColourPlugin = () => (tree: Root) => markColourCodes(tree)
