import type { Document, Element } from '@xmldom/xmldom'

// Keep a field (`fldChar`, `fldSimple`) apart from the text around it, because Word computes its content again.
const CONTAINERS = ['p', 'fldSimple']
const SEPARATORS = ['tab', 'br', 'cr', 'sym', 'noBreakHyphen', 'fldChar']
/** Separates the pieces while a text is replaced. XML cannot contain this character. */
const BORDER = '\uffff'

/** Otherwise "$ 1.299" with superscript cents would read "$ 1.29999". */
const isSuperscript = (element: Element) =>
  element.getAttribute('w:val') === 'superscript' || Number(element.getAttribute('baseline')) > 0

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
    if (SEPARATORS.includes(element.localName ?? '') || isSuperscript(element)) last = undefined
    if (element.tagName !== tagName) continue
    const container = findContainer(element)
    if (container === last) groups.at(-1)?.push(element)
    else groups.push([element])
    last = container
  }
  return groups
}

const splitWords = (text: string) => text.match(/\p{L}+|\P{L}/gu) ?? []

/** Counts the words with which both texts begin. The last of `words` never counts, so that one is left to replace. */
const countCommon = (words: string[], others: string[]) =>
  words.findIndex((word, index) => word !== others[index] || index === words.length - 1)

const patternOf = (words: string[]) =>
  `(${Array.from(words.join(''), (letter) => `${RegExp.escape(letter)}${BORDER}*`).join('')})`

/**
 * Replaces `search`, even if it is split. The words that `replacement` repeats at both ends stay in their pieces, since a
 * bold "Plazo:" in front of the changed words would otherwise make them bold, too. The changed words go into the piece
 * that held most of the old ones. Otherwise one bold name at their beginning would make a whole new sentence bold.
 */
export function replaceInPieces(pieces: string[], search: string, replacement: string): string[] {
  const from = splitWords(search)
  const to = splitWords(replacement)
  const start = countCommon(from, to)
  const end = countCommon(from.slice(start).reverse(), to.slice(start).reverse())
  const parts = [from.slice(0, start), from.slice(start, from.length - end), from.slice(from.length - end)]
  const changed = to.slice(start, to.length - end).join('')
  const pattern = new RegExp(parts.map(patternOf).join(''), 'g')
  function replaceFound(_found: string, before: string, old: string, after: string) {
    const lengths = old.split(BORDER).map(({ length }) => length)
    const longest = lengths.indexOf(Math.max(...lengths))
    return before + lengths.map((_, index) => (index === longest ? changed : '')).join(BORDER) + after
  }
  return pieces.join(BORDER).replace(pattern, replaceFound).split(BORDER)
}
