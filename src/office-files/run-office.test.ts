import { copyFile, mkdtempDisposable, readFile, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { strFromU8, unzipSync, zipSync } from 'fflate'
import { describe, expect, test } from 'vitest'
import { ROOT } from '#scripts/folders.ts'
import { ACTIVE_CONTENT, CONTENT_TOO_LARGE, DAMAGED, FILE_TOO_LARGE } from './error-messages.ts'
import { processOffice, runOffice } from './run-office.ts'

const sample = (name: string) => join(ROOT, 'tests', 'fixtures', 'office', name)
const [docx, xlsx, pptx] = await Promise.all([
  readFile(sample('Informe.docx')),
  readFile(sample('Ventas.xlsx')),
  readFile(sample('Plan.pptx')),
])
const [BODY, STYLES, SHEET] = ['word/document.xml', 'xl/styles.xml', 'xl/worksheets/sheet1.xml']
const read = { accion: 'leer_office', archivo: 'a' }
const format = { accion: 'formato_office', archivo: 'a', tamano: 14 }
const replace = { accion: 'reemplazar_texto', archivo: 'a', buscar: 'borrador', texto: 'informe' }

const partOf = (zip: Uint8Array = new Uint8Array(), name: string) => strFromU8(unzipSync(zip)[name] ?? new Uint8Array())
const withParts = (zip: Buffer, parts: Record<string, string>) =>
  Buffer.from(
    zipSync({
      ...unzipSync(zip),
      ...Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, Buffer.from(text)])),
    }),
  )
const edited = (zip: Buffer, name: string, from: string | RegExp, to: string) =>
  withParts(zip, { [name]: partOf(zip, name).replace(from, to) })

describe('a workbook', () => {
  test('is read by sheet and range, with shared texts and formulas, and at most 200 cells per sheet', async () => {
    expect(await processOffice(xlsx, '.xlsx', { ...read, hoja: 'Ventas', rango: 'B4:A3' })).toEqual({
      lectura: [
        {
          hoja: 'Ventas',
          mas: false,
          celdas: [
            { celda: 'A3', valor: 'Ríos', formula: null },
            { celda: 'B3', valor: '800', formula: null },
            { celda: 'A4', valor: 'Total', formula: null },
            { celda: 'B4', valor: '2000.5', formula: 'SUM(B2:B3)' },
          ],
        },
      ],
    })
    const withLineBreak = Buffer.concat([xlsx, Buffer.from('\n')])
    const { lectura } = await processOffice(withLineBreak, '.xlsx', read)
    expect(lectura).toMatchObject([{ mas: false }, { hoja: 'Detalle', mas: true, celdas: { length: 200 } }])
  })

  test('gets one new font and format for the cells of a range, and the other cells keep theirs', async () => {
    const notBold = edited(xlsx, STYLES, '<font>', '<font><b val="0"/>')
    const action = { ...format, negrita: true, hoja: 'Ventas', rango: 'A2:A4' }
    const { changed } = await processOffice(notBold, '.xlsx', action)
    const styles = partOf(changed, STYLES)
    expect(styles).toMatch(/<fonts count="6"><font><b val="0"\/>.*<font><b\/><sz val="14"\/><name val="Arial"\/>/)
    expect(styles).toMatch(/<cellXfs count="3">.*fontId="5"[^>]* applyFont="1"/)
    const cellStyles = [...partOf(changed, SHEET).matchAll(/<c r="(\w+)" s="(\d)"/g)].map(([, at, s]) => `${at}=${s}`)
    expect(cellStyles.join(' ')).toBe('A1=1 B1=1 A2=2 B2=0 A3=2 B3=0 A4=2 B4=0')
    expect(partOf(changed, SHEET).match(/(?<= ht=")[\d.]+/g)).toEqual(['12.8', '18', '18', '18'])
  })

  test('can be formatted even if it has namespace prefixes, single quotes and empty cells', async () => {
    const cells = `<x:c r='A1' /><x:c t='str' r="B1" s='1'><x:f>A1&amp;"c r"</x:f><x:v>c r</x:v></x:c><x:c r="C1"/>`
    const row = `<!-- <x:c r='A1'> --><x:row r='1' ht='12'>${cells}</x:row>`
    const main = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main'
    const sheet = `<x:worksheet xmlns:x="${main}"><x:sheetData>${row}</x:sheetData></x:worksheet>`
    const action = { ...format, hoja: 'Ventas', rango: 'A1:B1' }
    const { lectura, changed } = await processOffice(withParts(xlsx, { [SHEET]: sheet }), '.xlsx', action)
    const restyled = row.replace("'12'", '"18"').replace("'A1' />", `'A1'  s="2"/>`).replace("s='1'", 's="3"')
    expect(partOf(changed, SHEET)).toBe(sheet.replace(row, restyled))
    expect(lectura).toMatchObject([{ celdas: [{ valor: '' }, { valor: 'c r', formula: 'A1&"c r"' }], mas: false }])
  })

  test('keeps its bold text unless the action removes it', async () => {
    const newFont = async (negrita?: boolean) => {
      const { changed } = await processOffice(xlsx, '.xlsx', { ...format, negrita, hoja: 'Ventas', rango: 'A1' })
      return partOf(changed, STYLES).match(/.*<font>(.*?)<name/)?.[1]
    }
    expect([await newFont(), await newFont(false)]).toEqual(['<b val="true"/><sz val="14"/>', '<sz val="14"/>'])
  })
})

describe('a document', () => {
  test('has its text replaced, even if it is split, while all other parts and their order stay the same', async () => {
    const inPieces = edited(docx, BODY, 'Este borrador', 'Este bor</w:t></w:r><w:r><w:t>rador')
    const withChart = withParts(inPieces, { 'word/embeddings/datos.xlsx': 'PK' })
    const { lectura, changed = new Uint8Array() } = await processOffice(withChart, '.docx', {
      ...replace,
      texto: '<final> ',
    })
    const texto =
      'Informe de compras\nEste <final>  reemplaza al <final>  anterior.\nRevisión pendiente\nPeña & Hijos\n<final> '
    expect(lectura).toEqual([{ pagina: BODY, texto }])
    expect(partOf(changed, BODY)).toContain('<w:t xml:space="preserve">&lt;final&gt; </w:t>')
    const otherParts = (zip: Uint8Array) => Object.entries({ ...unzipSync(zip), [BODY]: null })
    expect(otherParts(changed)).toEqual(otherParts(withChart))
  })

  test('gets the new font in every text run, in the order that Word prescribes, and keeps its tracked changes', async () => {
    const tracked = '<w:rPrChange><w:rPr><w:sz w:val="9"/></w:rPr></w:rPrChange>'
    const runs = `<w:r><w:t>a</w:t></w:r><w:r><w:rPr>${tracked}</w:rPr></w:r></w:p>`
    const { changed } = await processOffice(edited(docx, BODY, '</w:p>', runs), '.docx', { ...format, negrita: false })
    const [bold, size] = ['<w:b w:val="false"/>', '<w:sz w:val="28"/>']
    for (const run of [
      `${bold}${size}</w:rPr><w:t>Informe`,
      `${bold}${size}</w:rPr><w:t>a<`,
      `${bold}${size}${tracked}`,
      `${bold}<w:i/><w:color w:val="B42318"/>${size}<w:u`,
    ]) {
      expect(partOf(changed, BODY)).toContain(`<w:r><w:rPr>${run}`)
    }
  })
})

test('a presentation is read in the order of its slides, and every slide gets the new font', async () => {
  const { lectura, changed } = await processOffice(pptx, '.pptx', { ...format, negrita: true })
  expect(lectura.map((slide) => 'texto' in slide && slide.texto.slice(5)).join(' ')).toBe(
    'uno dos tres cuatro cinco seis siete ocho nueve diez',
  )
  expect(partOf(changed, 'ppt/slides/slide10.xml')).toMatch(/<a:r><a:rPr b="1"[^>]* sz="1400"/)
})

test.for([
  ['.docx', docx, BODY, 'w', '<w:rPr><w:vertAlign w:val="superscript"/></w:rPr>'],
  ['.pptx', pptx, 'ppt/slides/slide1.xml', 'a', '<a:rPr baseline="30000"/>'],
  ['.docx', docx, BODY, 'w', '<w:tab/>'],
] as const)(
  'superscript cents and figures after a tab are not read as digits of the amount before them (%s)',
  async ([type, zip, part, x, format]) => {
    const price = `$ 1.299</${x}:t></${x}:r><${x}:r>${format}<${x}:t>99`
    const { lectura } = await processOffice(edited(zip, part, /Informe de compras|Paso uno/, `$${price}`), type, read)
    expect(lectura[0]).toMatchObject({ texto: expect.stringMatching(/^\$ 1\.299\n99/) })
  },
)

test('each change creates a copy in a new folder with the web mark of the original, which stays unchanged', async () => {
  await using folder = await mkdtempDisposable(join(tmpdir(), 'office-'))
  const [original, root] = [join(folder.path, 'Informe.DOCX'), join(folder.path, 'copias')]
  await copyFile(sample('Informe.docx'), original)
  const mark = '[ZoneTransfer]\r\nZoneId=3'
  await writeFile(`${original}:Zone.Identifier`, mark)
  const { copy: first = '' } = await runOffice(original, replace, root)
  const { copy: second = '' } = await runOffice(original, replace, root)
  const third = await runOffice(first, format, root)
  expect(first).not.toBe(second)
  expect([first, second, third.copy ?? ''].map((path) => basename(path))).toEqual([
    'Informe - copia.docx',
    'Informe - copia.docx',
    'Informe - copia - copia.docx',
  ])
  expect(third.lectura).toMatchObject([{ texto: expect.stringContaining('Este informe') }])
  expect(await readFile(`${third.copy}:Zone.Identifier`, 'utf8')).toBe(mark)
  expect(await runOffice(original, read, root)).not.toHaveProperty('copy')
  expect((await readFile(original)).equals(docx)).toBe(true)
})

test('a document that was changed many times has a name with which Office can still open it', async () => {
  await using folder = await mkdtempDisposable(join(tmpdir(), 'office-'))
  const previous = join(folder.path, `Contrato${' - copia'.repeat(20)}.docx`)
  await copyFile(sample('Informe.docx'), previous)
  const { copy = '' } = await runOffice(previous, replace, folder.path)
  expect(basename(copy)).toHaveLength(90 + ' - copia.docx'.length)
})

/** Returns a zip file whose last entry is one megabyte long, with a wrong checksum or size in its directory. */
function forged(field: 'checksum' | 'size', value: number) {
  const zip = withParts(docx, { 'relleno.bin': ' '.repeat(2 ** 20) })
  zip.writeUInt32LE(value, zip.lastIndexOf('PK\x01\x02') + { checksum: 16, size: 24 }[field])
  return zip
}
const crowd = Object.fromEntries(Array.from({ length: 5000 }, (_, index) => [`f${index}/`, '']))
const entity = '?><!DOCTYPE d [<!ENTITY e SYSTEM "file:///etc/passwd">]>'

test.for<[string, () => Buffer, string]>([
  ['macros', () => withParts(docx, { 'word/VBAproject.bin': '' }), ACTIVE_CONTENT],
  ['a macro sheet', () => withParts(docx, { 'xl/macrosheets/sheet1.xml': '' }), ACTIVE_CONTENT],
  ['an ActiveX control', () => withParts(docx, { 'word/activeX/activeX1.bin': '' }), ACTIVE_CONTENT],
  ['links to other files', () => withParts(docx, { 'xl/externalLinks/a.xml': '' }), ACTIVE_CONTENT],
  ['an embedded object', () => withParts(docx, { 'word/embeddings/a.bin': '' }), ACTIVE_CONTENT],
  ['too many entries', () => withParts(docx, crowd), ACTIVE_CONTENT],
  ['an external entity', () => edited(docx, BODY, '?>', entity), ACTIVE_CONTENT],
  ['too many bytes', () => Buffer.alloc(40 * 2 ** 20 + 1), FILE_TOO_LARGE],
  ['too many declared bytes', () => forged('size', 100 * 2 ** 20), CONTENT_TOO_LARGE],
  ['more bytes than it declares', () => forged('size', 10), CONTENT_TOO_LARGE],
  ['a wrong checksum', () => forged('checksum', 1), DAMAGED],
  ['a name outside the package', () => withParts(docx, { '../a.xml': '' }), DAMAGED],
  ['broken XML', () => edited(docx, BODY, '</w:body>', ''), DAMAGED],
  ['no body', () => xlsx, DAMAGED],
  ['no zip archive', () => Buffer.from('hola'), DAMAGED],
])('a document with %s is rejected', async ([, bytes, sentence]) => {
  await expect(processOffice(bytes(), '.docx', read)).rejects.toThrow(sentence)
})

const letters = (millions: number) => 'a'.repeat(millions * 1_000_000)
const sheetOf = (cell: string) => `<worksheet><sheetData><row>${cell.repeat(200)}</row></sheetData></worksheet>`
const oneTextInEveryCell = () =>
  withParts(xlsx, {
    'xl/sharedStrings.xml': `<sst><si><t>${letters(1)}</t></si></sst>`,
    [SHEET]: sheetOf('<c t="s"><v>0</v></c>'),
  })
const oneSheetOverAndOver = () =>
  edited(
    withParts(xlsx, { [SHEET]: sheetOf(`<c><f>${letters(0.01)}</f></c>`) }),
    'xl/workbook.xml',
    /<sheet [^>]*>/,
    '$&'.repeat(6),
  )
const longSlides = () =>
  withParts(
    pptx,
    Object.fromEntries([1, 2].map((n) => [`ppt/slides/slide${n}.xml`, `<a:t xmlns:a="a">${letters(6)}</a:t>`])),
  )

test.for<[string, () => Buffer, string, object]>([
  ['one long text in every cell', oneTextInEveryCell, '.xlsx', read],
  ['one sheet that is listed many times', oneSheetOverAndOver, '.xlsx', read],
  ['slides that are too long only together', longSlides, '.pptx', read],
  [
    'a replacement that multiplies the text',
    () => edited(docx, BODY, 'Informe de compras', letters(1)),
    '.docx',
    { ...replace, buscar: 'a', texto: 'b'.repeat(1000) },
  ],
])('a small file cannot produce a huge result: %s', async ([, bytes, extension, action]) => {
  await expect(processOffice(bytes(), extension, action).then(() => 'read')).rejects.toThrow(CONTENT_TOO_LARGE)
})

test.for<[string, Buffer, string, object]>([
  ['Elegí Word, Excel o PowerPoint.', docx, '.docm', read],
  ['El texto no es válido.', docx, '.docx', { ...replace, texto: '\x0b' }],
  ['No encontramos esa hoja.', xlsx, '.xlsx', { ...read, hoja: 'ventas' }],
  ['Los datos de la planilla se modifican desde su fuente, no reemplazando texto.', xlsx, '.xlsx', replace],
  ['No pudimos interpretar los estilos de la planilla.', edited(xlsx, STYLES, /<fonts.*fonts>/, ''), '.xlsx', format],
  ['No pudimos interpretar el formato de la celda.', edited(xlsx, SHEET, ' s="1"', ' s="99"'), '.xlsx', format],
  ['No pudimos interpretar la fuente.', edited(xlsx, STYLES, /fontId="4"/g, 'fontId="99"'), '.xlsx', format],
])('an action fails with "%s"', async ([sentence, bytes, extension, action]) => {
  await expect(processOffice(bytes, extension, action)).rejects.toThrow(sentence)
})
