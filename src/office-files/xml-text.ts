// Finds elements in the text of an XML file without parsing all of it: a year of bank movements would take gigabytes as
// a tree.
import type { Element } from '@xmldom/xmldom'
import { DAMAGED } from './error-messages.ts'
import { listChildElements, parseXml } from './xml.ts'

/** Matches tags, comments and everything else that starts with `<`. Only the match of a tag contains a name. */
const MARKUP =
  /<(?:!--.*?-->|!\[CDATA\[.*?\]\]>|\?.*?\?>|(\/?)([^\s/<>]+)((?:[\s/][^"'<>]*(?:(?:"[^"<]*"|'[^'<]*')[^"'<>]*)*)?)>)/gs

export type Tag = { name: string; attributes: string; start: number; end: number }
/** An element in the text: its own tag, its parent's tag, and the index of its end. */
type FoundElement = { tag: Tag; parent: Tag | undefined; end: number }

/** Finds all elements with this local name. Yields each one when its end is found. */
export function* findElements(localName: string, xml: string): Generator<FoundElement> {
  const open: Tag[] = []
  for (const { 0: source, 1: isEnd, 2: name, 3: attributes = '', index } of xml.matchAll(MARKUP)) {
    if (!name) continue
    const end = index + source.length
    const tag = isEnd ? open.pop() : { name, attributes, start: index, end }
    if (tag?.name !== name) throw new Error(DAMAGED)
    if (!isEnd && !attributes.endsWith('/')) open.push(tag)
    else if (name === localName || name.endsWith(`:${localName}`)) yield { tag, parent: open.at(-1), end }
  }
  if (open.length > 0) throw new Error(DAMAGED)
}

/** Parses elements that were cut out of `xml`. Puts them into its root element, which declares their prefixes. */
export function parseFragments(xml: string, pieces: string[]): Element[] {
  const [rootTag, , root] = xml.matchAll(MARKUP).find(([, , name]) => name) ?? []
  const { documentElement } = parseXml(`${rootTag}${pieces.join('')}</${root}>`)
  return documentElement ? listChildElements(documentElement) : []
}

/** Returns functions that read and write one attribute in the text of a tag's attributes. */
export function createAttributeAccessor(name: string) {
  // Match the preceding attributes too. Otherwise the name could be found inside the value of one of them.
  const pattern = new RegExp(`^((?:\\s+[^\\s=]+\\s*=\\s*(?:"[^"]*"|'[^']*'))*?\\s+${name}\\s*=\\s*)(["'])(.*?)\\2`, 's')
  return {
    read: (attributes: string) => attributes.match(pattern)?.[3],
    write: (attributes: string, value: string) =>
      pattern.test(attributes)
        ? attributes.replace(pattern, `$1"${value}"`)
        : attributes.replace(/\/?$/, ` ${name}="${value}"$&`),
  }
}
