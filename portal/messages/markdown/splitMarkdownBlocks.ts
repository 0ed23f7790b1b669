const FENCE = /^\s*(?:(?:[-*+]|\d+[.)])\s+)?(`{3,}(?=[^`]*$)|~{3,})(.*)$/
const LIST_ITEM = /^ {0,3}(?:[-*+]|\d+[.)])\s/
/** A last line that may still become a list item. */
const ITEM_BEGUN = /^(?:[-*+]|\d+[.)]?)$/
const TABLE_ROW = /^\s*\|/
const HEAD_RULE = /^\|[\s|:-]+$/
const LINE_END = /\r?\n/
const ROWS_AT_ONCE = 25
/** How far back a link that is still being written is looked for. */
const MAX_LINK_LENGTH = 2000

/** The marker of the code fence that is open after this line, or the empty text. */
function fenceAfter(line: string, open: string): string {
  // Asked of every line at every frame, and few lines are fences.
  if (!line.includes('```') && !line.includes('~~~')) return open
  const [, marker = '', rest = ''] = FENCE.exec(line) ?? []
  if (!open) return marker
  return marker.startsWith(open) && !rest.trim() ? '' : open
}

/**
 * Cuts at blank lines, but never inside code or a list: the blocks, drawn one by one, look like the whole, but for
 * what reaches across them, such as a footnote.
 */
export function splitMarkdownBlocks(text: string): string[] {
  const blocks: string[] = []
  let lines: string[] = []
  let fence = ''
  let inList = false
  let afterBlank = false
  for (const line of text.split(LINE_END)) {
    const blank = !line.trim()
    const continues = /^\s/.test(line) || (inList && (LIST_ITEM.test(line) || ITEM_BEGUN.test(line)))
    if (afterBlank && !blank && !continues) {
      blocks.push(lines.join('\n').trimEnd())
      lines = []
      inList = false
    }
    lines.push(line)
    inList ||= !fence && LIST_ITEM.test(line)
    fence = fenceAfter(line, fence)
    afterBlank = blank && !fence
  }
  return [...blocks, lines.join('\n').trimEnd()].filter(Boolean)
}

/** A block that ends in a long table, as its start and as further short tables under the same head. */
export function splitLongTable(block: string): string[] {
  const lines = block.split('\n')
  const head = lines.findLastIndex((line) => !line.startsWith('|')) + 1
  const further = head + 2 + ROWS_AT_ONCE
  if (lines.length <= further || !HEAD_RULE.test(lines[head + 1] ?? '')) return [block]
  const parts = [lines.slice(0, further)]
  for (let row = further; row < lines.length; row += ROWS_AT_ONCE) {
    parts.push([...lines.slice(head, head + 2), ...lines.slice(row, row + ROWS_AT_ONCE)])
  }
  return parts.map((part) => part.join('\n'))
}

/** A pattern that ends in `$` would try every run of these marks in the line, which takes seconds in a long one. */
function trimMarks(text: string, mark: RegExp): string {
  let end = text.length
  while (end && mark.test(text.charAt(end - 1))) end -= 1
  return text.slice(0, end)
}

function closeOpenMarks(line: string): string {
  const text =
    line.slice(0, -MAX_LINK_LENGTH) + line.slice(-MAX_LINK_LENGTH).replace(/!?\[([^[\]]*)(?:\](?:\([^)]*)?)?$/, '$1')
  if (text.split('`').length % 2 === 0) return text.endsWith('`') ? text.slice(0, -1) : `${text}\``
  const bare = trimMarks(text, /[\s*]/)
  if (bare.replace(/`[^`]*`/g, '').split('**').length % 2 === 0) return `${bare}**`
  const unstarred = trimMarks(text, /\*/)
  return unstarred.slice(-1).trim() ? text : unstarred
}

/**
 * A text that is still growing, without what would flicker: a table shows whole rows only (half an amount is a
 * wrong amount), and marks that are still open do not show as asterisks and brackets.
 */
export function hideIncompleteEnd(text: string): string {
  const lines = text.split(LINE_END)
  const last = lines.pop() ?? ''
  if (lines.reduce((open, line) => fenceAfter(line, open), '')) return /^\s*[`~]+$/.test(last) ? lines.join('\n') : text
  if (FENCE.test(last) || /^(?:[-*+#`]+|\d+[.)]?)$/.test(last.trim())) return lines.join('\n')
  if (last.trim() && !TABLE_ROW.test(last)) return [...lines, closeOpenMarks(last)].join('\n')
  const beforeTable = lines.findLastIndex((line) => !TABLE_ROW.test(line)) + 1
  const hasBodyRow = lines.length - beforeTable > 2
  return (hasBodyRow ? lines : lines.slice(0, beforeTable)).join('\n')
}
