const FENCE = /^\s*(?:(?:[-*+]|\d+[.)])\s+)?(`{3,}(?=[^`]*$)|~{3,})(.*)$/
const LIST_ITEM = /^(?:[-*+]|\d+[.)])\s/
/** A last line that may still become a list item. */
const ITEM_BEGUN = /^(?:[-*+]|\d+[.)]?)$/
const TABLE_ROW = /^\s*\|/
const DEFINITION = /^ {0,3}\[[^\]\n]+\]:/m

/** The marker of the code fence that is open after this line, or the empty text. */
function fenceAfter(line: string, open: string): string {
  // Asked of every line at every frame, and few lines are fences.
  if (!line.includes('```') && !line.includes('~~~')) return open
  const [, marker = '', rest = ''] = FENCE.exec(line) ?? []
  if (!open) return marker
  return marker.startsWith(open) && !rest.trim() ? '' : open
}

/** Cuts at blank lines, but never inside code or a list: the blocks, drawn one by one, look like the whole. */
export function splitMarkdownBlocks(text: string): string[] {
  const blocks: string[] = []
  let lines: string[] = []
  let fence = ''
  let inList = false
  let afterBlank = false
  for (const line of text.split('\n')) {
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

/** Reference links and footnotes reach across blocks, so such a text is only right when drawn whole. */
export const hasDefinitions = (text: string) => DEFINITION.test(text)

function closeOpenMarks(line: string): string {
  const text = line.replace(/!?\[([^\]]*)(?:\](?:\([^)]*)?)?$/, '$1')
  if (text.split('`').length % 2 === 0) return text.endsWith('`') ? text.slice(0, -1) : `${text}\``
  const bare = text.replace(/[\s*]+$/, '')
  return bare.replace(/`[^`]*`/g, '').split('**').length % 2 === 0 ? `${bare}**` : text.replace(/(^|\s)\*+$/, '$1')
}

/**
 * A text that is still growing, without what would flicker: a table shows whole rows only (half an amount is a
 * wrong amount), and marks that are still open do not show as asterisks and brackets.
 */
export function steadyTail(text: string): string {
  const lines = text.split('\n')
  const last = lines.pop() ?? ''
  if (lines.reduce((open, line) => fenceAfter(line, open), '')) return /^\s*[`~]+$/.test(last) ? lines.join('\n') : text
  if (FENCE.test(last) || /^\s*(?:[-*+#`]+|\d+[.)]?)\s*$/.test(last)) return lines.join('\n')
  if (last.trim() && !TABLE_ROW.test(last)) return [...lines, closeOpenMarks(last)].join('\n')
  const beforeTable = lines.findLastIndex((line) => !TABLE_ROW.test(line)) + 1
  const hasBodyRow = lines.length - beforeTable > 2
  return (hasBodyRow ? lines : lines.slice(0, beforeTable)).join('\n')
}
