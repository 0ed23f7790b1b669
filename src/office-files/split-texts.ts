import type { Document, Element } from '@xmldom/xmldom'

// Do not join the content of a field (`fldChar`, `fldSimple`) with the text around it, because Word recalculates it.
const CONTAINERS = ['p', 'fldSimple']
const SEPARATORS = ['tab', 'br', 'cr', 'sym', 'noBreakHyphen', 'fldChar']
/** Separates the pieces while a text is replaced. XML cannot contain this character. */
const BORDER = '\uffff'

/** Superscript text is not joined with other text: "$ 1.299" with superscript cents (99) would read "$ 1.29999". */
const isSuperscript = (element: Element) =>
  element.getAttribute('w:val') === 'superscript' || Number(element.getAttribute('baseline')) > 0

function findTextContainer(element: Element) {
  let parent = element.parentNode
  while (parent && !CONTAINERS.includes(parent.localName ?? '')) parent = parent.parentNode
  return parent
}

/**
 * Groups the elements that together contain one text. Word and PowerPoint split a text wherever somebody has formatted
 * or corrected it.
 */
export function groupTextPieces(document: Document, tagName: string): Element[][] {
  const groups: Element[][] = []
  let last: ReturnType<typeof findTextContainer> | undefined
  for (const element of document.getElementsByTagName('*')) {
    if (SEPARATORS.includes(element.localName ?? '') || isSuperscript(element)) last = undefined
    if (element.tagName !== tagName) continue
    const container = findTextContainer(element)
    if (container === last) groups.at(-1)?.push(element)
    else groups.push([element])
    last = container
  }
  return groups
}

/** Replaces `search`, even if it is split. The replacement goes into the piece in which the old text begins. */
export function replaceInPieces(pieces: string[], search: string, replacement: string): string[] {
  const pattern = new RegExp(Array.from(search, RegExp.escape).join(`${BORDER}*`), 'g')
  const replaceFound = (found: string) => replacement + BORDER.repeat(found.split(BORDER).length - 1)
  return pieces.join(BORDER).replace(pattern, replaceFound).split(BORDER)
}
