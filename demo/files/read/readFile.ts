import { unzipSync } from 'fflate'
import type { AttachedFile, FileView } from '#core/api/fileRecords.ts'
import { attachmentKind } from '#core/chat/attachments.ts'
import { decodeText, parseCsvText } from '#locale/parseCsv.ts'
import { type Parts, unpackZip } from '../../../src/office-files/archive.ts'
import { POWERPOINT_FORMAT, WORD_FORMAT } from '../../../src/office-files/text-parts.ts'
import { readTextContent } from '../../../src/office-files/workbook.ts'
import { findDescendants, readXml } from '../../../src/office-files/xml.ts'
import type { StoredFile } from '../../agent/conversation.ts'
import { fileExtension } from '../deliverFile.ts'
import { readWorkbook } from './readWorkbook.ts'

const MAX_TABLE_ROWS = 200
const MAX_LETTERS = 100_000

type FileContent = { view: FileView } & Partial<Pick<AttachedFile, 'paginas' | 'columnas' | 'filas'>>

const createTextContent = (text: string): FileContent => ({
  view: { tipo: 'texto', texto: text.slice(0, MAX_LETTERS) },
})

function readTable({ name, bytes }: StoredFile): FileContent {
  const [columnas = [], ...rows] = parseCsvText(bytes)
  const sheet = { nombre: name, columnas, filas: rows.slice(0, MAX_TABLE_ROWS), total: rows.length }
  return { view: { tipo: 'tabla', hojas: [sheet] }, columnas, filas: rows.length }
}

function readSpreadsheet(parts: Parts): FileContent {
  const data = readWorkbook(parts)
  const [sheet] = data.hojas
  // The heading is the first row with several texts. There may be a title above it.
  const heading = sheet?.filas.find(({ c }) => c.filter((cell) => cell?.t).length > 1)
  const table = sheet &&
    heading && { columnas: heading.c.flatMap((cell) => cell?.t || []), filas: sheet.total.filas - heading.r }
  return { view: { tipo: 'planilla', ...data }, ...table }
}

function readOfficeText(parts: Parts, kind: string, name: string): FileContent {
  const pages = (kind === 'pptx' ? POWERPOINT_FORMAT : WORD_FORMAT)
    .partNames(parts)
    .map((part) => findDescendants(readXml(parts, part), 'p').map(readTextContent).filter(Boolean))
  const [lineas = []] = pages
  return {
    view: {
      tipo: 'office',
      kind,
      titulo: lineas[0] ?? name,
      lineas,
      diapositivas: kind === 'pptx' ? pages : undefined,
    },
  }
}

async function readPdf({ bytes }: StoredFile): Promise<FileContent> {
  const { PDFDocument } = await import('pdf-lib')
  const pages = (await PDFDocument.load(bytes)).getPages()
  // Count only pages with fonts, because a scanned page has no text.
  return {
    view: { tipo: 'pdf' },
    paginas: pages.filter(({ node }) => node.normalizedEntries().Font.keys().length).length,
  }
}

function listArchive({ bytes }: StoredFile): FileContent {
  const names: string[] = []
  unzipSync(bytes, { filter: ({ name }) => !names.push(name) })
  return createTextContent(names.join('\n'))
}

/** Returns the content of a text file, or undefined for any other file. */
export function readPlainText({ name, bytes }: StoredFile): string | undefined {
  const text = attachmentKind(name) === 'other' ? decodeText(bytes) : undefined
  return text?.includes('\0') ? undefined : text
}

async function parseContent(file: StoredFile): Promise<FileContent> {
  const [format, kind] = [fileExtension(file.name), attachmentKind(file.name)]
  if (format === 'csv' || format === 'tsv') return readTable(file)
  if (kind === 'pdf') return readPdf(file)
  if (kind === 'image') return { view: { tipo: 'imagen' } }
  if (kind === 'zip') return listArchive(file)
  if (kind === 'office') {
    const parts = await unpackZip(Buffer.from(file.bytes))
    return format === 'xlsx' ? readSpreadsheet(parts) : readOfficeText(parts, format, file.name)
  }
  const text = readPlainText(file)
  return text === undefined ? { view: { tipo: 'nada' } } : createTextContent(text)
}

const contents = new WeakMap<StoredFile, Promise<FileContent>>()

/** Reads a file and keeps the result. A damaged file, or one of another kind, has no preview. */
export function readFile(file: StoredFile): Promise<FileContent> {
  const reading = contents.get(file) ?? parseContent(file).catch((): FileContent => ({ view: { tipo: 'nada' } }))
  contents.set(file, reading)
  return reading
}
