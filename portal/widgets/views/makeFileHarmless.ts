// A page of the assistant can let the user save a file. Opened from the disk, the file must not send the company's figures
// to a stranger. The page may have been written for that, or contain a supplier's name such as "=INDIRECT(…)".
import DOMPurify from 'dompurify'
import { INVISIBLE_SPACE, SENDING_FUNCTION } from '#base/copiedFormulas.ts'
import { STORED_FILE_POLICY } from '#core/contentPolicy.ts'

/** The allowed file types. None of them runs a program when the user opens the file. */
const DATA_FILE = /\.(csv|tsv|txt|json|md|markdown|xml|log|ics|vcf|html|sql|xls|ofx|qif|dat|rem)$/i
/** XML with these can run scripts, load files, or is not well-formed. */
const ACTIVE_NAMESPACE = /xhtml|svg|mathml|opendocument|parsererror/i

// DOMPurify removes a style sheet that contains a tag, such as an embedded SVG.
DOMPurify.addHook('beforeSanitizeElements', (node) => {
  if (!/^style$/i.test(node.nodeName) || !node.textContent) return
  node.textContent = node.textContent.replace(/<!--|-->/g, '').replace(/<(?=[\w/!])/g, '\\3c ')
})

/**
 * Returns a web page without scripts. Of its links and pictures, only those within the page remain. Its formulas are
 * escaped, since the user may copy its table into a spreadsheet.
 */
function makeStaticPage(html: string) {
  const page = DOMPurify.sanitize(html, {
    WHOLE_DOCUMENT: true,
    RETURN_DOM: true,
    // Keep an "id" such as "title". It could only mislead scripts.
    SANITIZE_DOM: false,
    FORBID_TAGS: ['template'],
    // LibreOffice would paste this formula instead of the cell's text.
    FORBID_ATTR: ['data-sheets-formula'],
    ADD_TAGS: ['use'],
    // With these, Excel keeps a text such as "00123".
    ADD_ATTR: ['xmlns:x', 'x:num', 'x:str'],
    // Values of most attributes must match this, not only links. Embedded pictures are always allowed.
    ALLOWED_URI_REGEXP: /^(#|urn:|[^:/\\]*$)/,
  }) as Element
  escapeFormulas(page)
  // The policy keeps style sheets from loading anything.
  const policy = `${STORED_FILE_POLICY}; form-action 'none'`
  const start = `<!doctype html><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${policy}">`
  return start + page.outerHTML
}

/**
 * Makes formulas that could send data plain text. Others remain if they are the whole text of a cell, since the parts of a
 * longer text could add up to one that does.
 */
function escapeFormulas(page: Element) {
  const texts = document.createTreeWalker(page, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    const isWholeCell = text.parentElement?.closest('td, th')?.textContent === text.data
    // LibreOffice ignores these characters, even within the name of a function.
    text.data = text.data.replace(/[^\P{Cc}\t\n]|\uFFFF/gu, '')
    // In preformatted text, each line is a cell.
    if (!isWholeCell || SENDING_FUNCTION.test(text.data))
      text.data = text.data.replace(/^[^\S\n]*(?==)/gm, `$&${INVISIBLE_SPACE}`)
  }
}

const isActive = ({ namespaceURI, attributes }: Element) =>
  ACTIVE_NAMESPACE.test(namespaceURI ?? '') ||
  [...attributes].some(({ value }) => /^\s*=/.test(value) && SENDING_FUNCTION.test(value))

export function makeFileHarmless(fileName: string, rawText: string): { name: string; content: string } {
  // A compressed document could load a picture, too, whatever its name is. It needs zero bytes.
  const text = rawText.replaceAll('\0', '')
  // Save an SVG as a web page, because an SVG file cannot forbid its scripts.
  const name = fileName.replace(/\.(html?|svg)$/i, '.html')
  if (!DATA_FILE.test(name)) return { name: `${name}.txt`, content: text }
  if (name.endsWith('.html')) return { name, content: makeStaticPage(text) }
  if (!/\.(xml|xls)$/i.test(name) || !text.includes('<')) return { name, content: text }

  const xml = new DOMParser().parseFromString(text.trim(), 'text/xml').documentElement
  const isWorkbook = xml.localName === 'Workbook'
  // Spreadsheets also open a table in HTML that has this ending.
  if (/\.xls$/i.test(name) && !isWorkbook) return { name, content: makeStaticPage(text) }
  if ([xml, ...xml.querySelectorAll('*')].some(isActive)) return { name: `${name}.txt`, content: text }
  // Leave out what is before the first element, such as a style sheet that runs scripts.
  const start = `<?xml version="1.0" encoding="UTF-8"?>${isWorkbook ? '<?mso-application progid="Excel.Sheet"?>' : ''}\n`
  return { name, content: start + xml.outerHTML }
}
