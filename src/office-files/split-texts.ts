import type { Document, Element } from '@xmldom/xmldom'

// Keep a field (`fldChar`, `fldSimple`) apart from the text around it, because Word computes its content again.
const CONTAINERS = ['p', 'fldSimple']
const SEPARATORS = ['tab', 'br', 'cr', 'sym', 'noBreakHyphen', 'fldChar']
/** Separates the pieces while a text is replaced. XML cannot contain this character. */
const BORDER = '\uffff'

function findContainer(element: Element) {
  let parent = element.parentNode
  while (parent && !CONTAINERS.includes(parent.localName ?? '')) parent = parent.parentNode
  return parent
}

/**
 * Groups the elements that contain the pieces of one text. Word and PowerPoint split a text wherever somebody has
 * formatted or corrected it.
 */
export function groupTexts(document: Document, tagName: string): Element[][] {
  const groups: Element[][] = []
  let last: ReturnType<typeof findContainer> | undefined
  for (const element of document.getElementsByTagName('*')) {
    if (SEPARATORS.includes(element.localName ?? '')) last = undefined
    if (element.tagName !== tagName) continue
    const container = findContainer(element)
    if (container === last) groups.at(-1)?.push(element)
    else groups.push([element])
    last = container
  }
  return groups
}

/** Replaces `search`, even if it is split. The replacement goes into the piece in which `search` begins. */
export function replaceInPieces(pieces: string[], search: string, replacement: string): string[] {
  const pattern = new RegExp(Array.from(search, RegExp.escape).join(`${BORDER}*`), 'g')
  const keepBorders = (found: string) => replacement + found.replace(/[^\uffff]/g, '')
  return pieces.join(BORDER).replace(pattern, keepBorders).split(BORDER)
}
