const FENCE = /^\s*(?:(?:[-*+]|\d+[.)])\s+)?(`{3,}(?=[^`]*$)|~{3,})(.*)$/
const LIST_ITEM = /^ {0,3}(?:[-*+]|\d+[.)])\s/
/** Matches an incomplete last line that may still become a list item, such as "1.". */
const PARTIAL_LIST_ITEM = /^(?:[-*+]|\d+[.)]?)$/
const TABLE_HEADER_RULE = /^\|[\s|:-]+$/
const LINE_END = /\r?\n/
const ROWS_AT_ONCE = 25

/** Returns the marker of the code block that is open after this line, or an empty text. */
function openCodeFenceAfter(line: string, openFence: string): string {
  // Return early, since this function runs for every line in every frame, and few lines begin or end a code block.
  if (!line.includes('```') && !line.includes('~~~')) return openFence
  const [, marker = '', rest = ''] = FENCE.exec(line) ?? []
  if (!openFence) return marker
  return marker.startsWith(openFence) && !rest.trim() ? '' : openFence
}

/**
 * Splits a text at blank lines, but not inside code or a list. The blocks can be rendered separately, except for parts
 * that refer to each other, such as footnotes.
 */
export function splitMarkdownBlocks(text: string): string[] {
  const blocks: string[] = []
  let lines: string[] = []
  let fence = ''
  let inList = false
  let afterBlank = false
  for (const line of text.split(LINE_END)) {
    const blank = !line.trim()
    const continues = /^\s/.test(line) || (inList && (LIST_ITEM.test(line) || PARTIAL_LIST_ITEM.test(line)))
    if (afterBlank && !blank && !continues) {
      blocks.push(lines.join('\n').trimEnd())
      lines = []
      inList = false
    }
    lines.push(line)
    inList ||= !fence && LIST_ITEM.test(line)
    fence = openCodeFenceAfter(line, fence)
    afterBlank = blank && !fence
  }
  return [...blocks, lines.join('\n').trimEnd()].filter(Boolean)
}

/**
 * Splits a block that ends with a long table. Returns the beginning of the block, and then the remaining rows as short
 * tables with the same header.
 */
export function splitLongTable(block: string): string[] {
  const lines = block.split('\n')
  const head = lines.findLastIndex((line) => !line.startsWith('|')) + 1
  const further = head + 2 + ROWS_AT_ONCE
  if (lines.length <= further || !TABLE_HEADER_RULE.test(lines[head + 1] ?? '')) return [block]
  const parts = [lines.slice(0, further)]
  for (let row = further; row < lines.length; row += ROWS_AT_ONCE) {
    parts.push([...lines.slice(head, head + 2), ...lines.slice(row, row + ROWS_AT_ONCE)])
  }
  return parts.map((part) => part.join('\n'))
}
