import { type FileHandle, open } from 'node:fs/promises'
import { basename, extname } from 'node:path'
import type { DesktopFile } from '#core/desktopBridge.ts'
import { FILE_EXTENSIONS } from './policy.ts'

export const MIB = 1024 * 1024
export const MAX_FILES_POR_MENSAJE = 200
/** All files are sent to the page in one message. A much larger message would crash the main process. */
export const MAX_TOTAL_BYTES = 300 * MIB
/**
 * Thrown if the files together exceed a limit. Its message is shown to the user. Other errors may contain a path, so
 * the page never gets them.
 */
export class LimitError extends Error {}
export const TOO_MANY_FILES = `Podés adjuntar hasta ${MAX_FILES_POR_MENSAJE} archivos por mensaje.`

const LARGER_LIMITS: Record<string, number> = { '.xlsx': 40, '.pdf': 30 }

const extensionOf = (path: string) => extname(path).toLowerCase()

export const hasAcceptedExtension = (path: string) => FILE_EXTENSIONS.includes(extensionOf(path))
/** Returns the largest size of a file that can be attached, in megabytes. It depends on the file's extension. */
export const limitMb = (path: string) => LARGER_LIMITS[extensionOf(path)] ?? 20

/** Reads at most `size` bytes, even if the file is growing. */
async function readFirstBytes(file: FileHandle, size: number): Promise<Buffer> {
  const content = Buffer.alloc(size)
  let filled = 0
  while (filled < size) {
    const { bytesRead } = await file.read(content, filled, size - filled, filled)
    if (bytesRead === 0) break
    filled += bytesRead
  }
  return content.subarray(0, filled)
}

async function readWithinLimits(path: string, bytesLeft: number): Promise<Buffer> {
  if (!hasAcceptedExtension(path)) throw new Error('Este formato no se puede adjuntar.')
  const file = await open(path, 'r')
  try {
    const facts = await file.stat()
    const limit = limitMb(path)
    if (!facts.isFile() || facts.size > limit * MIB) throw new Error(`El archivo supera el máximo de ${limit} MB.`)
    if (facts.size > bytesLeft) throw new LimitError('Los archivos pesan demasiado para adjuntarlos juntos.')
    return await readFirstBytes(file, facts.size)
  } finally {
    await file.close()
  }
}

/** Reads the files one after the other. If one fails, none is returned. */
export async function readSelectedFiles(paths: string[], maxTotalBytes = MAX_TOTAL_BYTES): Promise<DesktopFile[]> {
  if (paths.length > MAX_FILES_POR_MENSAJE) throw new LimitError(`${TOO_MANY_FILES} Elegiste ${paths.length}.`)
  const files: DesktopFile[] = []
  let bytesLeft = maxTotalBytes
  for (const path of paths) {
    const content = await readWithinLimits(path, bytesLeft)
    bytesLeft -= content.length
    files.push({ name: basename(path), base64: content.toString('base64') })
  }
  return files
}
