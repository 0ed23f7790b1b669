/**
 * Matches a function that could send the figures of other cells to a stranger, as in "+HYPERLINK(…)" or
 * "+MAP(B2:B9,WEBSERVICE)". LibreOffice opens a web address in "+INDIRECT(…)", "+DDE(…)" or "+'https://…'#A1" at once,
 * and also accepts "ı" for "i". A copied text that begins with "=" is escaped even without such a function: the rest of
 * the formula can be in the next element, or in a stranger's file.
 */
export const SENDING_FUNCTION = /(?:dde|h.per|web|.mage|.mport|nd.re).*[()]|[a-z]\||'#/is
export const INVISIBLE_SPACE = '\u200B'
/**
 * Matches each line or cell that may be a formula. Omits the spaces before it, which may be outside the selection, and
 * control characters, which LibreOffice ignores.
 */
const POSSIBLE_FORMULA = /[=@+-](?<=(?:^|\t)[\s\p{Cc}"]*.)[^\t\n]*/gmu
/** Matches every element that can begin a line. */
const LINE = ':not(a, code, del, em, strong)'
/**
 * Matches code in a paragraph or block of its own, which may be a formula that the assistant has written for the user. In
 * lists and tables, it may also be a supplier's name.
 */
const WRITTEN_FOR_USER = ':is(p, pre):not(li > :first-child) > code'

/** Whether to escape a cell that may be a formula. `whole` is its text together with that of the next elements. */
const mustEscape = (cell: string, whole = cell) => cell[0] === '=' || SENDING_FUNCTION.test(whole)

/**
 * Puts an invisible space before each line or cell with a formula that could send data, such as a supplier's name.
 * Spreadsheets then paste it as text. Returns the position of each space, and the text that contains it.
 */
export function escapeSendingFormulas(root: Element, writtenForUser = WRITTEN_FOR_USER): Array<[Text, number]> {
  const formulas: Array<[Text, number]> = []
  const nodes = document.createTreeWalker(root)
  let lastLine: Element | null = null
  while (nodes.nextNode()) {
    const node = nodes.currentNode
    if (node.nodeName === 'BR') lastLine = null
    if (!(node instanceof Text) || !/[^\s\p{Cc}]/u.test(node.data)) continue
    const parent = node.parentElement as Element
    const line = parent.closest(LINE) as Element
    for (const { 0: cell, index } of parent.matches(writtenForUser) ? [] : node.data.matchAll(POSSIBLE_FORMULA)) {
      const isFirst = index === node.data.search(/\S/)
      if (isFirst && line === lastLine) continue
      // A line can consist of several texts, as in "+<b>IMAGE</b>(B2)".
      if (mustEscape(cell, isFirst ? line.textContent : cell)) formulas.push([node, index])
    }
    lastLine = line
  }
  // Begin with the last one, so that the positions of the others stay valid.
  for (const [text, position] of formulas.toReversed()) text.insertData(position, INVISIBLE_SPACE)
  return formulas
}

/** Does the same for a text that is not on the screen. */
export function escapeSendingCells(text: string): string {
  return text.replace(POSSIBLE_FORMULA, (cell) => (mustEscape(cell) ? INVISIBLE_SPACE + cell : cell))
}

// Listen on the window: a long table renders the selected rows in a listener on the document, which runs first.
addEventListener('copy', (event) => {
  const selected = String(getSelection())
  const escaped = escapeSendingCells(selected)
  // Text from a field has no formatting that could get lost.
  if ('select' in (event.target as Node) && escaped !== selected) {
    event.preventDefault()
    event.clipboardData?.setData('text/plain', escaped)
  }
  const isSingleText = !/[\t\n]/.test(selected.trim())
  // Copy code as it is if the user has selected nothing else.
  const formulas = escapeSendingFormulas(document.body, isSingleText ? 'code' : undefined)
  // The browser reads the selection right after this event.
  setTimeout(() => {
    for (const [text, position] of formulas) if (text.data[position] === INVISIBLE_SPACE) text.deleteData(position, 1)
  })
})
