import type { Element } from '@xmldom/xmldom'
import type { FontFormat, OfficeAction } from '../computer-contract.ts'
import { createTextAllowance } from './allowance.ts'
import type { Parts } from './archive.ts'
import { groupTextPieces, replaceInPieces } from './split-texts.ts'
import { ensureChild, listChildElements, readXml, writeXml } from './xml.ts'

export type PartReading = { pagina: string; texto: string }

type TextFormat = {
  prefix: string
  partNames(parts: Parts): string[]
  applyFontFormat(properties: Element, fontFormat: FontFormat): void
  setText(element: Element, text: string): void
}

/** The properties of a text in the order that Word requires, up to the font size. */
const WORD_ORDER =
  'rStyle rFonts b bCs i iCs caps smallCaps strike dstrike outline shadow emboss imprint noProof snapToGrid vanish webHidden color spacing w kern position sz'.split(
    ' ',
  )
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are the characters that XML cannot hold
const NOT_XML = /[\x01-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]/

function setWordProperty(properties: Element, name: string, value: unknown) {
  const earlier = WORD_ORDER.slice(0, WORD_ORDER.indexOf(name))
  const firstLater = listChildElements(properties).find((child) => !earlier.includes(child.localName ?? ''))
  ensureChild(properties, name, firstLater).setAttributeNS(properties.namespaceURI, 'w:val', String(value))
}

export const WORD_FORMAT: TextFormat = {
  prefix: 'w',
  partNames: () => ['word/document.xml'],
  applyFontFormat(properties, { tamano, negrita }) {
    setWordProperty(properties, 'sz', tamano * 2)
    if (negrita !== undefined) setWordProperty(properties, 'b', negrita)
  },
  setText(element, text) {
    element.textContent = text
    // Otherwise Word removes spaces at the beginning and end.
    if (text !== text.trim()) element.setAttributeNS('http://www.w3.org/XML/1998/namespace', 'xml:space', 'preserve')
  },
}

const parseSlideNumber = (name: string) => Number(name.match(/^ppt\/slides\/slide(\d+)\.xml$/)?.[1])

export const POWERPOINT_FORMAT: TextFormat = {
  prefix: 'a',
  partNames: (parts) =>
    [...parts.keys()]
      .filter((name) => parseSlideNumber(name) >= 0)
      .sort((a, b) => parseSlideNumber(a) - parseSlideNumber(b)),
  applyFontFormat(properties, { tamano, negrita }) {
    properties.setAttribute('sz', String(tamano * 100))
    if (negrita !== undefined) properties.setAttribute('b', negrita ? '1' : '0')
  },
  setText(element, text) {
    element.textContent = text
  },
}

/** Returns the text of a document or of each slide, after carrying out the action. Writes changes into `parts`. */
export function processTextParts(textFormat: TextFormat, parts: Parts, action: OfficeAction): PartReading[] {
  if (action.accion === 'reemplazar_texto' && NOT_XML.test(action.texto)) throw new Error('El texto no es válido.')
  const allowance = createTextAllowance()

  function readAndReplace(elements: Element[]) {
    const pieces = elements.map((element) => allowance.take(element.textContent ?? ''))
    const text = pieces.join('')
    if (action.accion !== 'reemplazar_texto' || !text.includes(action.buscar)) return text
    const { buscar, texto } = action
    allowance.spend((text.split(buscar).length - 1) * Math.max(0, texto.length - buscar.length))
    const replaced = replaceInPieces(pieces, buscar, texto)
    for (const [index, element] of elements.entries()) {
      const piece = replaced[index] ?? ''
      if (piece !== pieces[index]) textFormat.setText(element, piece)
    }
    return replaced.join('')
  }

  return textFormat.partNames(parts).map((pagina) => {
    const document = readXml(parts, pagina)
    const texto = groupTextPieces(document, `${textFormat.prefix}:t`).map(readAndReplace).join('\n')
    if (action.accion === 'formato_office') {
      const runs = [...document.getElementsByTagName(`${textFormat.prefix}:r`)]
      for (const run of runs) textFormat.applyFontFormat(ensureChild(run, 'rPr', listChildElements(run)[0]), action)
    }
    if (action.accion !== 'leer_office') writeXml(parts, pagina, document)
    return { pagina: allowance.take(pagina), texto }
  })
}
