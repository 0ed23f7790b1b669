import { randomUUID } from 'node:crypto'
import { mkdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join, parse } from 'node:path'
import { command, type OfficeAction } from '../computer-contract.ts'
import { MAX_FILE_BYTES, type Parts, packZip, unpackZip } from './archive.ts'
import { FILE_TOO_LARGE } from './error-messages.ts'
import { type PartReading, POWERPOINT_FORMAT, processTextParts, WORD_FORMAT } from './text-parts.ts'
import { processWorkbook, type SheetReading } from './workbook.ts'

/** The limit for a copy's name, which grows with each copy of a copy. Excel opens no path over 218 characters. */
const MAX_NAME_LENGTH = 90

const PROCESSORS: Record<string, (parts: Parts, action: OfficeAction) => SheetReading[] | PartReading[]> = {
  '.docx': (parts, action) => processTextParts(WORD_FORMAT, parts, action),
  '.pptx': (parts, action) => processTextParts(POWERPOINT_FORMAT, parts, action),
  '.xlsx': processWorkbook,
}

function parseOfficeTask(extension: string, rawAction: unknown) {
  const action = command(rawAction)
  if (!('archivo' in action) || action.accion === 'abrir_archivo') throw new Error('Elegí una acción disponible.')
  const processor = PROCESSORS[extension]
  if (!processor) throw new Error('Elegí Word, Excel o PowerPoint.')
  return { action, processor }
}

/** Returns the content of the document and, unless the action only reads, the bytes of the changed file. */
export async function processOffice(bytes: Buffer, extension: string, rawAction: unknown) {
  const { action, processor } = parseOfficeTask(extension, rawAction)
  const parts = await unpackZip(bytes)
  const lectura = processor(parts, action)
  return { lectura, changed: action.accion === 'leer_office' ? undefined : packZip(parts) }
}

/**
 * Copies the mark that Windows gives to files from a mail or the web, so that Office opens the copy in protected view
 * too. The mark is a separate stream of the file, which other systems do not have.
 */
async function copyWebMark(original: string, copy: string) {
  const mark = await readFile(`${original}:Zone.Identifier`).catch(() => undefined)
  if (mark) await writeFile(`${copy}:Zone.Identifier`, mark)
}

/**
 * Carries out an action on a file without changing it: a changed copy is saved in a new folder inside `copiesFolder`.
 */
export async function runOffice(path: string, rawAction: unknown, copiesFolder: string) {
  const { name, ext } = parse(path)
  const extension = ext.toLowerCase()
  parseOfficeTask(extension, rawAction)
  if ((await stat(path)).size > MAX_FILE_BYTES) throw new Error(FILE_TOO_LARGE)
  const { lectura, changed } = await processOffice(await readFile(path), extension, rawAction)
  if (!changed) return { lectura }
  const folder = join(copiesFolder, randomUUID())
  const copy = join(folder, `${name.slice(0, MAX_NAME_LENGTH)} - copia${extension}`)
  await mkdir(folder, { recursive: true })
  await writeFile(copy, changed, { flag: 'wx' })
  await copyWebMark(path, copy)
  return { lectura, copy }
}
