import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import parseMarkdown, { type Components } from 'react-markdown'
import { escapeSendingFormulas } from '#base/copiedFormulas.ts'
import { safeImageSource, safeMailUrl, safeWebUrl } from '#core/safeUrls.ts'
import { findMisleadingTarget } from '../SafeLink.tsx'
import { createFootnoteOptions, EXTENDED_OPTIONS } from './renderMarkdown.ts'

const components: Components = {
  // In a mail, a link to one of our screens would lead nowhere.
  a({ href, children }) {
    const url = safeWebUrl(href) ?? safeMailUrl(href)
    return url ? <a href={url}>{children}</a> : children
  },
  // Omit the description of a picture. The answer does not show it, and it could name another bank account.
  img: ({ src, alt }) => (safeImageSource(src) ? null : alt),
  // Put the number of a footnote in brackets. Otherwise, a spreadsheet would read the amount 120 with the footnote 2 as
  // 1202.
  sup: ({ children }) => <sup>[{children}]</sup>,
  // Without padding, a mail would show the quantity 4 and the price $ 22.000 with hardly any space between them.
  table: ({ children }) => <table cellPadding={6}>{children}</table>,
  input: ({ checked }) => (checked ? '☑' : '☐'),
}

/**
 * Matches a cell that a spreadsheet must read as text. Otherwise, it would turn the code "0012" into 12, round the 22
 * digits of a CBU, drop the plus sign of "+56912345678", and run a supplier's name such as "=HYPERLINK(…)" as a formula.
 */
const TEXT_CELL = /^\s*(?:[=@]|[+-].*[(|])|^(?:0\d+|\+\d{10,}|\d{12,})$/s

/** Returns an answer as HTML to paste into other programs, without our buttons and CSS classes. */
export function renderPlainHtml(text: string): string {
  const box = document.createElement('div')
  const root = createRoot(box)
  // Omit the arrows that lead from a footnote back to the text.
  const remarkRehypeOptions = { ...createFootnoteOptions(), footnoteBackContent: () => '' }
  flushSync(() => root.render(parseMarkdown({ ...EXTENDED_OPTIONS, remarkRehypeOptions, components, children: text })))
  for (const link of box.querySelectorAll('a')) {
    const target = findMisleadingTarget(link.textContent, link.href)
    if (target) link.after(` (${target})`)
  }
  for (const cell of box.querySelectorAll('td, th')) {
    if (!TEXT_CELL.test(cell.textContent)) continue
    // Excel reads the first attribute, LibreOffice the second.
    cell.setAttribute('style', "mso-number-format:'\\@'")
    cell.setAttribute('sdnum', '0;0;@')
  }
  escapeSendingFormulas(box)
  const html = box.innerHTML
  root.unmount()
  // Some spreadsheets do not recognize an amount with a no-break space.
  return html.replaceAll('&nbsp;', ' ')
}
