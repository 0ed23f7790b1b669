import type { Document, Element } from '@xmldom/xmldom'
import type { FontFormat } from '../computer-contract.ts'
import { ensureChild, findChild, findDescendants, listChildElements } from './xml.ts'
import { createAttributeAccessor } from './xml-text.ts'

const LINE_HEIGHT = 1.25
const [STYLE, HEIGHT, CUSTOM_HEIGHT] = [
  createAttributeAccessor('s'),
  createAttributeAccessor('ht'),
  createAttributeAccessor('customHeight'),
]

/** Returns a function that adds a copy of an item to the end of its list. Cells with the old item stay unchanged. */
function createItemCopier(list: Element, errorMessage: string) {
  const items = listChildElements(list)
  return (index: string | null) => {
    const copy = items[Number(index)]?.cloneNode(true) as Element | undefined
    if (!copy) throw new Error(errorMessage)
    list.appendChild(copy)
    list.setAttribute('count', String(items.push(copy)))
    return { copy, index: String(items.length - 1) }
  }
}

function applyFontFormat(font: Element, { tamano, negrita }: FontFormat) {
  ensureChild(font, 'sz').setAttribute('val', String(tamano))
  // A font can also contain `<b val="0"/>`, which means that it is not bold.
  if (negrita) ensureChild(font, 'b').removeAttribute('val')
  const bold = findChild(font, 'b')
  if (bold && negrita === false) font.removeChild(bold)
}

/** Increases the stored height of a row, since Office would cut off larger letters. A height set by the user stays. */
function increaseRowHeight(row: string, { tamano }: FontFormat) {
  const height = HEIGHT.read(row)
  const needed = Math.ceil(tamano * LINE_HEIGHT)
  const isSetByUser = ['1', 'true'].includes(CUSTOM_HEIGHT.read(row) ?? '')
  return isSetByUser || height === undefined || Number(height) >= needed ? row : HEIGHT.write(row, String(needed))
}

/** Returns functions that change a cell's font and a row's height. Both get the attributes of its tag as text. */
export function createFontChanger(styles: Document, fontFormat: FontFormat) {
  const [fonts] = findDescendants(styles, 'fonts')
  const [formats] = findDescendants(styles, 'cellXfs')
  if (!fonts || !formats) throw new Error('No pudimos interpretar los estilos de la planilla.')
  const copyFormat = createItemCopier(formats, 'No pudimos interpretar el formato de la celda.')
  const copyFont = createItemCopier(fonts, 'No pudimos interpretar la fuente.')
  /** The new format for each old one, so that cells with the same format share one copy. */
  const converted = new Map<string, string>()

  const copyWithNewFont = (index: string) => {
    const format = copyFormat(index)
    const font = copyFont(format.copy.getAttribute('fontId'))
    applyFontFormat(font.copy, fontFormat)
    format.copy.setAttribute('fontId', font.index)
    format.copy.setAttribute('applyFont', '1')
    converted.set(index, format.index)
    return format.index
  }

  return {
    changeFont(cell: string) {
      const index = STYLE.read(cell) || '0'
      return STYLE.write(cell, converted.get(index) ?? copyWithNewFont(index))
    },
    growRow: (row: string) => increaseRowHeight(row, fontFormat),
  }
}
