// For parts that may be too long for a tree of elements: a year of movements would take gigabytes as one.
import type { Element } from '@xmldom/xmldom'
import { DAMAGED } from './error-messages.ts'
import { childrenOf, parseXml } from './xml.ts'

/** All that a `<` can begin. Only a tag has a name. */
const MARKUP =
  /<(?:!--.*?-->|!\[CDATA\[.*?\]\]>|\?.*?\?>|(\/?)([^\s/<>]+)((?:[\s/][^"'<>]*(?:(?:"[^"<]*"|'[^'<]*')[^"'<>]*)*)?)>)/gs

export type Tag = { name: string; attributes: string; start: number; end: number }
/** An element that was found in a text: its own tag, that of the element around it, and where it ends. */
type FoundElement = { tag: Tag; parent: Tag | undefined; end: number }

/** Finds the elements of this local name, each when it ends. */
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

/** Makes elements of pieces of a text. Their prefixes keep their meaning. */
export function parseFragments(xml: string, pieces: string[]): Element[] {
  const [rootTag, , root] = xml.matchAll(MARKUP).find(([, , name]) => name) ?? []
  const { documentElement } = parseXml(`${rootTag}${pieces.join('')}</${root}>`)
  return documentElement ? childrenOf(documentElement) : []
}

/** Reads and writes one attribute in the text of a tag's attributes. */
export function attributeAccessor(name: string) {
  // With all that stands before it, or a name within another's value would be taken for it.
  const pattern = new RegExp(`^((?:\\s+[^\\s=]+\\s*=\\s*(?:"[^"]*"|'[^']*'))*?\\s+${name}\\s*=\\s*)(["'])(.*?)\\2`, 's')
  return {
    read: (attributes: string) => attributes.match(pattern)?.[3],
    write: (attributes: string, value: string) =>
      pattern.test(attributes)
        ? attributes.replace(pattern, `$1"${value}"`)
        : attributes.replace(/\/?$/, ` ${name}="${value}"$&`),
  }
}
