import { DOMParser, type Document, type Element, onErrorStopParsing, XMLSerializer } from '@xmldom/xmldom'
import type { Parts } from './archive.ts'
import { ACTIVE_CONTENT, DAMAGED } from './error-messages.ts'

const parser = new DOMParser({
  onError: onErrorStopParsing,
  locator: false,
  // By default the library also replaces the Unicode line separators in a text.
  normalizeLineEndings: (source) => source.replace(/\r\n?/g, '\n'),
})

function throwDamagedOnError<Result>(read: () => Result) {
  try {
    return read()
  } catch (cause) {
    throw new Error(DAMAGED, { cause })
  }
}

export function readText(parts: Parts, name: string): string {
  const bytes = parts.get(name)
  if (!bytes) throw new Error(DAMAGED)
  if (Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length).includes('<!DOCTYPE')) throw new Error(ACTIVE_CONTENT)
  return throwDamagedOnError(() => new TextDecoder('utf-8', { fatal: true }).decode(bytes))
}

export const parseXml = (xml: string): Document => throwDamagedOnError(() => parser.parseFromString(xml, 'text/xml'))
export const readXml = (parts: Parts, name: string) => parseXml(readText(parts, name))

export function writeXml(parts: Parts, name: string, document: Document) {
  parts.set(name, Buffer.from(new XMLSerializer().serializeToString(document)))
}

/** Finds descendants by their name without the prefix, since each program that writes workbooks uses other prefixes. */
export const findDescendants = (root: Document | Element, name: string) => [...root.getElementsByTagNameNS('*', name)]

export const listChildElements = (parent: Element) =>
  [...parent.childNodes].filter((node): node is Element => node.nodeType === node.ELEMENT_NODE)

export const findChild = (parent: Element, name: string) =>
  listChildElements(parent).find((child) => child.localName === name)

/** Returns the child with this name. If there is none, creates it in the parent's namespace, before `before`. */
export function ensureChild(parent: Element, name: string, before?: Element) {
  const existing = findChild(parent, name)
  if (existing) return existing
  const document = parent.ownerDocument as Document
  const child = document.createElementNS(parent.namespaceURI, parent.prefix ? `${parent.prefix}:${name}` : name)
  parent.insertBefore(child, before ?? null)
  return child
}
