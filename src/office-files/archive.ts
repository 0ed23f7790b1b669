import { crc32 } from 'node:zlib'
import { zipSync } from 'fflate'
import yauzl, { type Entry, type ZipFile } from 'yauzl'
import { ACTIVE_CONTENT, CONTENT_TOO_LARGE, DAMAGED, FILE_TOO_LARGE } from './error-messages.ts'

export const MAX_FILE_BYTES = 40 * 1024 * 1024
const MAX_UNPACKED_BYTES = 100 * 1024 * 1024
const MAX_ENTRIES = 5000
const ACTIVE_PART = /vbaProject|(macros|macrosheets|activeX|externalLinks)\//i

/**
 * The contents of a zip file by name, in the file's order. The name of a folder ends in a slash, and its content is
 * empty.
 */
export type Parts = Map<string, Uint8Array>

function isActiveContent(name: string) {
  if (name.endsWith('/')) return false
  // Allow embedded workbooks, in which charts store their data.
  return ACTIVE_PART.test(name) || (/embeddings\//i.test(name) && !name.endsWith('.xlsx'))
}

async function listCheckedEntries(zip: ZipFile) {
  if (zip.entryCount > MAX_ENTRIES) throw new Error(ACTIVE_CONTENT)
  const entries = await Array.fromAsync(zip.eachEntry())
  if (entries.some(({ fileName }) => isActiveContent(fileName))) throw new Error(ACTIVE_CONTENT)
  const declared = entries.reduce((sum, entry) => sum + entry.uncompressedSize, 0)
  if (declared > MAX_UNPACKED_BYTES) throw new Error(CONTENT_TOO_LARGE)
  return entries
}

/** Unpacks an entry. Fails at the first byte beyond the declared size, which may be wrong on purpose. */
async function unpackZipEntry(zip: ZipFile, entry: Entry) {
  const bytes = Buffer.alloc(entry.uncompressedSize)
  let filled = 0
  for await (const piece of await zip.openReadStreamPromise(entry)) {
    if (filled + piece.length > bytes.length) throw new Error(CONTENT_TOO_LARGE)
    filled += piece.copy(bytes, filled)
  }
  if (filled < bytes.length || crc32(bytes) !== entry.crc32) throw new Error(DAMAGED)
  return bytes
}

export async function unpackZip(bytes: Buffer): Promise<Parts> {
  if (bytes.length > MAX_FILE_BYTES) throw new Error(FILE_TOO_LARGE)
  try {
    // Cut off what follows the archive, such as the line break that some servers append to a download.
    const end = bytes.lastIndexOf('PK\x05\x06') + 22
    const archive = bytes.subarray(0, end + bytes.readUInt16LE(end - 2))
    const zip = await yauzl.fromBufferPromise(archive, { validateEntrySizes: false })
    const parts: Parts = new Map()
    for (const entry of await listCheckedEntries(zip)) {
      if (parts.has(entry.fileName)) throw new Error(DAMAGED)
      parts.set(entry.fileName, await unpackZipEntry(zip, entry))
    }
    return parts
  } catch (cause) {
    const isOwnMessage = cause instanceof Error && [ACTIVE_CONTENT, CONTENT_TOO_LARGE].includes(cause.message)
    throw isOwnMessage ? cause : new Error(DAMAGED, { cause })
  }
}

export const packZip = (parts: Parts) => zipSync(Object.fromEntries(parts))
