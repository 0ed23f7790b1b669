/**
 * Matches a function that could send the figures of other cells to a stranger, as in "=HYPERLINK(…)". Formulas without
 * one, such as "=B2*1,21", may be meant for the user's spreadsheet. LibreOffice opens a web address in "=INDIRECT(…)" at
 * once.
 */
const SENDING_FUNCTION = /(?:h[iy]per|web|image|import|indire)[\w.]*\s*\(|[a-z]\|/i
const INVISIBLE_SPACE = '\u200B'
/**
 * The elements that a spreadsheet pastes into a cell of their own. A paragraph with code may be a formula that the
 * assistant has written for the user.
 */
const PASTED_AS_CELL = 'td, th, li, p:not(:has(code)), h1, h2, h3, h4, h5, h6'

/**
 * Puts an invisible space before each formula in a table, list or text that could send data, such as a supplier's name.
 * Spreadsheets then paste it as text. Returns the changed texts.
 */
export function escapeSendingFormulas(root: Element, isCopied = (_: Text) => true): Set<Text> {
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT, ({ textContent }) =>
    textContent?.trim() ? NodeFilter.FILTER_ACCEPT : NodeFilter.FILTER_SKIP,
  )
  const formulas = new Set<Text>()
  for (const start of root.querySelectorAll(`${PASTED_AS_CELL}, br`)) {
    texts.currentNode = start
    const text = texts.nextNode() as Text | null
    if (!text || !/^\s*[=@+-]/.test(text.data)) continue
    if (SENDING_FUNCTION.test(start.closest(PASTED_AS_CELL)?.textContent ?? '') && isCopied(text)) formulas.add(text)
  }
  // Insert them at the end, because the browser updates the layout for each check of the selection after a change.
  for (const text of formulas) text.insertData(0, INVISIBLE_SPACE)
  return formulas
}

// Listen on the window: a long table renders the selected rows in a listener on the document, which runs first.
addEventListener('copy', () => {
  const selection = getSelection()
  const selectedText = String(selection).trim()
  const formulas = escapeSendingFormulas(
    document.body,
    // Copy a single text as it is. It may be a formula that the assistant has written for the user.
    (text) => selection?.containsNode(text, true) === true && !text.data.includes(selectedText),
  )
  // The browser reads the selection right after this event.
  setTimeout(() => {
    for (const text of formulas) if (text.data.startsWith(INVISIBLE_SPACE)) text.deleteData(0, 1)
  })
})
