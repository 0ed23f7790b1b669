import type { Document, Element } from '@xmldom/xmldom'
import type { Lettering } from '../computer-contract.ts'
import { childrenOf, ensureChild, findAll, findChild } from './xml.ts'

const LINE_HEIGHT = 1.25

/** Appends a deep copy of a list's item, so that whatever uses the item itself keeps its look. */
function appendCopy(list: Element, index: string | null, failure: string) {
  const items = childrenOf(list)
  const copy = items[Number(index)]?.cloneNode(true) as Element | undefined
  if (!copy) throw new Error(failure)
  list.appendChild(copy)
  list.setAttribute('count', String(items.length + 1))
  return { copy, index: String(items.length) }
}

function letter(font: Element, { tamano, negrita }: Lettering) {
  ensureChild(font, 'sz').setAttribute('val', String(tamano))
  // A font can also say that it is not bold, with `<b val="0"/>`.
  if (negrita) ensureChild(font, 'b').removeAttribute('val')
  const bold = findChild(font, 'b')
  if (bold && negrita === false) font.removeChild(bold)
}

/** Programs trust a row's stored height, which would cut larger letters off. One that the user set by hand stays. */
function makeRoom(row: Element, { tamano }: Lettering) {
  if (!row.hasAttribute('ht') || ['1', 'true'].includes(row.getAttribute('customHeight') ?? '')) return
  const needed = Math.ceil(tamano * LINE_HEIGHT)
  if (Number(row.getAttribute('ht')) < needed) row.setAttribute('ht', String(needed))
}

/** Gives the function that restyles a cell. Cells that shared a format share its one new copy. */
export function createRestyler(styles: Document, lettering: Lettering) {
  const [fonts] = findAll(styles, 'fonts')
  const [formats] = findAll(styles, 'cellXfs')
  if (!fonts || !formats) throw new Error('No pudimos interpretar los estilos de la planilla.')
  const converted = new Map<string, string>()

  const convert = (index: string) => {
    const format = appendCopy(formats, index, 'No pudimos interpretar el formato de la celda.')
    const font = appendCopy(fonts, format.copy.getAttribute('fontId'), 'No pudimos interpretar la fuente.')
    letter(font.copy, lettering)
    format.copy.setAttribute('fontId', font.index)
    format.copy.setAttribute('applyFont', '1')
    converted.set(index, format.index)
    return format.index
  }

  return (cell: Element) => {
    const index = cell.getAttribute('s') || '0'
    cell.setAttribute('s', converted.get(index) ?? convert(index))
    makeRoom(cell.parentNode as Element, lettering)
  }
}
